import { Pressable, type PressableProps } from "react-native";
import { spaceKey } from "./group-keys";

type CheckboxProps = Omit<PressableProps, "disabled" | "onPress"> & {
  value: string;
  isChecked: boolean;
  isDisabled?: boolean;
  /** Asks the owner to flip `isChecked`. */
  onChange: (isChecked: boolean) => void;
};

/** Without a look of its own: the caller draws the mark and the chosen state. */
export function Checkbox({ value: _, isChecked, isDisabled, onChange, ...rest }: CheckboxProps) {
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChecked}
      {...spaceKey}
      {...rest}
      disabled={isDisabled}
      onPress={() => onChange(!isChecked)}
    />
  );
}
