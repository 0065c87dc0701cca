import { useEffect, useEffectEvent, useState } from "react";
import { Input, type InputProps } from "@/ui/input";
import { useTypedText } from "@/ui/use-typed-text";

/** The text of a search field. Its words count once the typing pauses, without the blanks around them. */
export function useSearchText(onSearch: (words: string) => void, initial = "") {
  const [typed, setTyped] = useState(initial);
  const words = useTypedText(typed.trim());
  const search = useEffectEvent(onSearch);
  useEffect(() => search(words), [words]);
  return [typed, setTyped] as const;
}

type SearchInputProps = Pick<InputProps, "editable"> & {
  placeholder: string;
  /** The search that is in force when the field comes up. */
  initial?: string;
  onSearch: (words: string) => void;
};

/** Searches a list that the server keeps. */
export function SearchInput({ initial, onSearch, ...props }: SearchInputProps) {
  const [typed, setTyped] = useSearchText(onSearch, initial);
  return (
    <Input
      {...props}
      maxLength={300}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="search"
      value={typed}
      onChangeText={setTyped}
    />
  );
}
