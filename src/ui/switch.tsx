/*
 * Wraps the system's switch in the theme's colours and makes a label compulsory.
 */
import { Switch as NativeSwitch, type SwitchProps as NativeSwitchProps } from "react-native";
import { useThemeColors } from "./theme";

type SwitchProps = NativeSwitchProps & {
  /** Read aloud as given: localize it first. */
  accessibilityLabel: string;
};

export function Switch(props: SwitchProps) {
  const { colors } = useThemeColors();
  // The caller's props come last, so a colour given there wins over the theme's.
  return (
    <NativeSwitch
      trackColor={{ false: colors.border, true: colors.primary }}
      thumbColor={colors.background}
      ios_backgroundColor={colors.border}
      {...props}
    />
  );
}
