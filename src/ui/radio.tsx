import { createContext, use } from "react";
import { Pressable, type PressableProps, View, type ViewProps } from "react-native";
import { groupKeys, spaceKey } from "./group-keys";

type Group = { value?: string | null; isDisabled?: boolean; onChange?: (value: string) => void };

const RadioGroupContext = createContext<Group>({});

/** One choice of several. It shows the owner's `value` and never changes it by itself. */
export function RadioGroup({ value, isDisabled, onChange, ...rest }: ViewProps & Group) {
  return (
    <RadioGroupContext value={{ value, isDisabled, onChange }}>
      <View role="radiogroup" aria-disabled={isDisabled} {...groupKeys("radio")} {...rest} />
    </RadioGroupContext>
  );
}

type RadioProps = Omit<PressableProps, "disabled" | "onPress"> & {
  value: string;
  /** Needed only outside a group. */
  isChecked?: boolean;
  isDisabled?: boolean;
  onChange?: (value: string) => void;
};

/** Without a look of its own: the caller draws the mark, the borders and the chosen state. */
export function Radio({ value, isChecked, isDisabled, onChange, ...rest }: RadioProps) {
  const group = use(RadioGroupContext);
  return (
    <Pressable
      role="radio"
      aria-checked={isChecked ?? group.value === value}
      {...spaceKey}
      {...rest}
      disabled={isDisabled || group.isDisabled}
      onPress={() => {
        onChange?.(value);
        group.onChange?.(value);
      }}
    />
  );
}
