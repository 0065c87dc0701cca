/*
 * Shows quoted text, selectable and with `localize` off, behind a bar in the primary color.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** Someone's own words, with a bar before them. */
export function Quotation({ text, muted }: { text: string; muted?: boolean }) {
  const { colors } = useThemeColors();
  return (
    <View style={[styles.quotation, { borderColor: colors.primary }]}>
      <Text localize={false} selectable tone={muted ? "muted" : undefined}>
        {text}
      </Text>
    </View>
  );
}

/**
 * Start, not left: in a right-to-left layout the bar and its padding change sides.
 */
const styles = StyleSheet.create({ quotation: { borderStartWidth: 2, paddingStart: 10 } });
