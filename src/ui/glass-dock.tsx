import { StyleSheet, View, type ViewProps } from "react-native";
import { useThemeColors } from "./theme";

/** The rounded container of the tab bar and of the bars that float over a screen. */
export function GlassDock({ style, ...rest }: ViewProps) {
  const { colors } = useThemeColors();
  return (
    <View
      {...rest}
      style={[styles.dock, { backgroundColor: colors.card, borderColor: colors.border }, style]}
    />
  );
}

const styles = StyleSheet.create({
  dock: { borderRadius: 28, marginHorizontal: 12, overflow: "hidden", borderWidth: StyleSheet.hairlineWidth },
});
