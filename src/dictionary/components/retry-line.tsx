import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type RetryLineProps = { label: string; localize?: boolean; onPress: () => unknown };

/** A line of text that tries again when it is tapped. */
export function RetryLine({ label, localize, onPress }: RetryLineProps) {
  const { colors } = useThemeColors();
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={8}
      onPress={() => void onPress()}
      style={({ pressed }) => [styles.line, pressed && styles.pressed]}
    >
      <Text localize={localize} className="text-sm font-medium" style={{ color: colors.primary }}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { alignSelf: "flex-start", minHeight: 32, justifyContent: "center" },
  pressed: { opacity: 0.6 },
});
