/*
 * Renders a label, bars on a shared track and a figure, either on one line or with the bars below.
 * On one line, the column widths come from the surrounding FigureColumns, which keeps the tracks
 * of all its rows equally long.
 */
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useFigureColumn } from "./figure-columns";

/**
 * The share is a fraction of the track: 0.4 fills 40%, and 1.25 is cut to 100%. Colours also serve
 * as keys, so the bars of one row need different ones, and only one may go without.
 */
type Bar = { share: number; color?: string };

type FigureRowProps = {
  label: string;
  /** False for a date. */
  localize?: boolean;
  bars: readonly Bar[];
  value: string;
  /** Label and figure above the bars, for labels longer than a date. */
  stacked?: boolean;
};

/** A label, its bars one above the other, and the figure; read aloud as one. */
export function FigureRow({ label, localize, bars, value, stacked = false }: FigureRowProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // Each text reports its width and gets the widest so far as its minimum: labels of 40 and 52
  // both end up at 52. A stacked label reports nothing, as it simply fills its line.
  const labels = useFigureColumn("label");
  const values = useFigureColumn("value");
  const track = (
    <View style={[styles.track, !stacked && styles.beside, { backgroundColor: colors.secondary }]}>
      {bars.map(({ share, color }) => (
        <View
          key={color ?? "only"}
          style={[
            styles.bar,
            { width: `${Math.min(1, share) * 100}%`, backgroundColor: color ?? colors.primary },
          ]}
        />
      ))}
    </View>
  );
  // The spoken label is built by hand, so it must go through copy as well; a label with localize
  // set to false is read as it stands.
  return (
    <View
      accessible
      aria-label={`${localize === false ? label : copy(label)}: ${copy(value)}`}
      style={styles.row}
    >
      <View style={styles.line}>
        <Text
          localize={localize}
          onLayout={stacked ? undefined : labels.onLayout}
          style={[kit.meta, stacked ? styles.grow : { minWidth: labels.minWidth }]}
        >
          {label}
        </Text>
        {!stacked && track}
        <Text
          onLayout={values.onLayout}
          style={[kit.meta, styles.value, { minWidth: values.minWidth, color: colors.foreground }]}
        >
          {value}
        </Text>
      </View>
      {stacked && track}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: 4 },
  line: { flexDirection: "row", alignItems: "center", gap: 10 },
  grow: { flex: 1 },
  track: { gap: 2, borderRadius: 4, overflow: "hidden" },
  beside: { flex: 1 },
  bar: { height: 8, borderRadius: 4 },
  value: { textAlign: "right", fontVariant: ["tabular-nums"] },
});
