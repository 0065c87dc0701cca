import { Switch as NativeSwitch, type SwitchProps as NativeSwitchProps } from "react-native";
import { useThemeColors } from "./theme";

type SwitchProps = NativeSwitchProps & {
  /** Read aloud as given: localize it first. */
  accessibilityLabel: string;
};

export function Switch(props: SwitchProps) {
  const { colors } = useThemeColors();
  // The browser's switch has a green thumb of its own while on, under a name that phones do not know.
  const browserOnly = { activeThumbColor: colors.background };
  return (
    <NativeSwitch
      {...browserOnly}
      trackColor={{ false: colors.border, true: colors.primary }}
      thumbColor={colors.background}
      ios_backgroundColor={colors.border}
      {...props}
    />
  );
}
