/*
 * Draws one bar for each CEFR level, each taller than the last, and colours those up to the given
 * level.
 */
import { StyleSheet, View } from "react-native";
import { type CefrLevel, cefrLevels } from "@/model/cefr-levels";
import { useThemeColors } from "@/ui/theme";

/** How far up the six levels one stands, as a small staircase. */
export function LevelBadge({ level }: { level: CefrLevel }) {
  const { colors } = useThemeColors();
  const reached = cefrLevels.indexOf(level);
  // For B1, at index 2, the bars of 6, 9 and 12 are coloured, and those of 15, 18 and 21 are not.
  // The tallest, 6 + 5 * 3, fills the height of the row.
  return (
    <View aria-hidden style={styles.stairs}>
      {cefrLevels.map((step, index) => (
        <View
          key={step}
          style={[
            styles.step,
            { height: 6 + index * 3, backgroundColor: index <= reached ? colors.primary : colors.border },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  stairs: { flexDirection: "row", alignItems: "flex-end", gap: 2, height: 21 },
  step: { width: 4, borderRadius: 1 },
});
