/*
 * Draws grey placeholder blocks while something loads. The shapes are a table of ready-made
 * elements, built once when the module loads and shared by every skeleton on screen. Because they
 * exist before any theme is known, the blocks take their colour from a context, which
 * `LoadingSkeleton` fills around the chosen shape.
 */
import { createContext, type ReactNode, use } from "react";
import { type DimensionValue, StyleSheet, View, type ViewStyle } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useThemeColors } from "./theme";
import { darkColors } from "./theme-colors";

/**
 * Stands above `layouts`, which reads these styles while the module loads; a `const` further down
 * would not be ready yet.
 */
const styles = StyleSheet.create({
  skeleton: { gap: 14, paddingVertical: 12, width: "100%" },
  lines: { flex: 1, gap: 8 },
  stack: { gap: 8 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  card: { alignItems: "center", gap: 24, paddingVertical: 36 },
  week: { flexDirection: "row", justifyContent: "space-between" },
  day: { alignItems: "center", gap: 8 },
});

/**
 * Carries the colour to blocks whose props were fixed at load time.
 */
const BlockColor = createContext("");

type BlockProps = { width: DimensionValue; height?: number; radius?: number; style?: ViewStyle };

/**
 * `style` comes last and can add to or replace the measures. The film frame in `player` gives no
 * height and gets it from an aspect ratio instead.
 */
function Block({ width, height, radius = 7, style }: BlockProps) {
  return <View style={[{ width, height, borderRadius: radius, backgroundColor: use(BlockColor) }, style]} />;
}

/**
 * Calls `draw` with 0 to count - 1. The number serves as the key, which is enough for rows that
 * never move.
 */
const repeat = (count: number, draw: (index: number) => ReactNode) =>
  Array.from({ length: count }, (_, index) => draw(index));

/**
 * These are elements, not components, so nothing here may depend on props, hooks or the theme. In
 * `list`, rows 0 and 2 get a title of 74% and rows 1 and 3 one of 61%, so that the lines look like
 * uneven text.
 */
const layouts = {
  text: (
    <>
      <Block width="56%" height={20} />
      <Block width="92%" height={13} />
      <Block width="75%" height={13} />
    </>
  ),
  compact: <Block width="48%" height={18} />,
  list: repeat(4, (row) => (
    <View key={row} style={styles.row}>
      <Block width={46} height={46} radius={10} />
      <View style={styles.lines}>
        <Block width={row % 2 === 0 ? "74%" : "61%"} height={14} />
        <Block width="36%" height={10} />
      </View>
    </View>
  )),
  form: repeat(3, (field) => (
    <View key={field} style={styles.stack}>
      <Block width="34%" height={12} />
      <Block width="100%" height={44} radius={10} />
    </View>
  )),
  reader: (
    <>
      <Block width="52%" height={24} />
      {repeat(3, (paragraph) => (
        <View key={paragraph} style={styles.stack}>
          <Block width="100%" height={13} />
          <Block width="94%" height={13} />
          <Block width="100%" height={13} />
          <Block width="65%" height={13} />
        </View>
      ))}
    </>
  ),
  player: (
    <>
      <Block width="100%" radius={12} style={{ aspectRatio: 16 / 9 }} />
      <Block width="68%" height={20} />
      <Block width="100%" height={8} />
      <Block width="80%" height={14} />
      <Block width="61%" height={14} />
    </>
  ),
  card: (
    <View style={styles.card}>
      <Block width="50%" height={32} />
      <Block width="70%" height={16} />
      <Block width="94%" height={46} radius={12} />
    </View>
  ),
  calendar: (
    <>
      <Block width="44%" height={14} />
      <View style={styles.week}>
        {repeat(7, (day) => (
          <View key={day} style={styles.day}>
            <Block width={16} height={9} />
            <Block width={26} height={26} radius={13} />
          </View>
        ))}
      </View>
    </>
  ),
};

/**
 * Follows the keys of the table: a new shape there can be asked for at once.
 */
export type SkeletonLayout = keyof typeof layouts;

type LoadingSkeletonProps = {
  /** Chinese copy that says what is loading; read aloud in the interface language. */
  label: string;
  layout?: SkeletonLayout;
  /** Drawn dark whatever the theme. */
  dark?: boolean;
};

/** Placeholder blocks in the shape of what is loading. */
export function LoadingSkeleton({ label, layout = "text", dark = false }: LoadingSkeletonProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // `accessible` makes the whole one element for a screen reader, which hears the label and not
  // the single blocks. A layout name that the table lacks falls back to `text`.
  return (
    <View
      accessible
      role="progressbar"
      aria-busy
      aria-label={copy(label)}
      testID={`loading-skeleton-${layout}`}
      style={styles.skeleton}
    >
      <BlockColor value={(dark ? darkColors : colors).border}>{layouts[layout] ?? layouts.text}</BlockColor>
    </View>
  );
}
