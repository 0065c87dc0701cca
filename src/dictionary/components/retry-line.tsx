/*
 * Renders a small tappable label for repeating something that failed.
 */
import { StyleSheet } from "react-native";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";

/**
 * The unknown return type lets a caller pass a function that returns a promise; its result is
 * dropped.
 */
type RetryLineProps = { label: string; localize?: boolean; onPress: () => unknown };

/** A line of text that tries again when it is tapped. */
export function RetryLine({ label, localize, onPress }: RetryLineProps) {
  return (
    <PressableView hitSlop={6} onPress={() => void onPress()} style={styles.line}>
      <Text localize={localize} size="sm" tone="primary" style={styles.label}>
        {label}
      </Text>
    </PressableView>
  );
}

/**
 * The 32-point minimum height and the hitSlop of 6 above and below give a touch area at least 44
 * points high.
 */
const styles = StyleSheet.create({
  line: { alignSelf: "flex-start", minHeight: 32, justifyContent: "center" },
  label: { fontWeight: "600" },
});
