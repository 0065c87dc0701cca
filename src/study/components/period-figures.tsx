/*
 * Draws the figures of a chosen period: a grid of totals and sections of bars for new notes, for
 * listening or reading, and for mastery. The bar sections work alike: the largest figure of the
 * section becomes the full length, and each row passes its share of it together with a formatted
 * value. The grid measures itself after layout and then chooses between one and two columns.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { learningStatuses, learningStatusLabels } from "@/model/learning-status";
import type { MasteryCounts } from "@/model/mastery-counts";
import type { MobileStatistics } from "@/server/data/study-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { secondSeriesColor } from "@/ui/theme-colors";
import { bucketLabel, studyDuration } from "../figures-text";
import { FigureRow } from "./figure-rows";
import { FigureSection } from "./figure-section";

/**
 * Used both as the spacing in the styles and in the width of a tile, so the two cannot disagree.
 */
const gap = 12;
/**
 * The least width of a tile in points. Two columns begin at 2 * 260 + 12 = 532.
 */
const tileWidth = 260;

/**
 * Never below 1, so the shares can be divided by it even for an empty list or one of zeros.
 * Figures of 3 and 12 give 12, and so shares of 0.25 and 1; two zeros give 1 and shares of 0.
 */
const most = (figures: number[]) => Math.max(1, ...figures);

export function MetricGrid({ summary }: Pick<MobileStatistics, "summary">) {
  const language = useInterfaceLanguage();
  // The width is 0 until the first layout is reported, so the first render has a single column.
  const [width, setWidth] = useState(0);
  // The phone has rounded the width: without a point to spare, two may not fit into a line.
  const tile = width >= 2 * tileWidth + gap ? { width: (width - gap - 1) / 2 } : styles.full;
  // The label is also the React key, so no two entries may have the same one. At a grid width of
  // 600 each tile is (600 - 12 - 1) / 2 = 293.5 wide, and two with their gap take 599.
  const metrics = [
    ["新增词句", numberText(summary.added, language)],
    ["现在待复习", numberText(summary.due, language)],
    ["24 小时内到期", numberText(summary.dueSoon, language)],
    [
      "词汇 / 句子待复习",
      `${numberText(summary.vocabularyDue, language)} / ${numberText(summary.sentenceDue, language)}`,
    ],
    ["听力时长", studyDuration(summary.listeningSeconds)],
    ["阅读时长", studyDuration(summary.readingSeconds)],
    ["阅读字数", numberText(summary.readingWords, language)],
  ] as const;
  return (
    <View style={styles.grid} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {metrics.map(([label, value]) => (
        <View key={label} style={tile}>
          <Metric label={label} value={value} />
        </View>
      ))}
    </View>
  );
}

/**
 * Value and label are grouped into one item, so a screen reader does not read a bare number apart
 * from its meaning.
 */
function Metric({ label, value }: { label: string; value: string }) {
  const kit = useMobileStyles();
  return (
    <Surface accessible style={styles.metric}>
      <Text style={styles.figure}>{value}</Text>
      <Text style={kit.meta}>{label}</Text>
    </Surface>
  );
}

export function NewNotesTrend({ trend }: Pick<MobileStatistics, "trend">) {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  const { colors } = useThemeColors();
  // Both bars are measured against the largest total, not against the most words or sentences,
  // which keeps them comparable within a row and between rows. With a largest total of 10, a row
  // of 3 words and 5 sentences gets 0.3 and 0.5.
  const top = most(trend.map(({ total }) => total));
  return (
    <FigureSection title="新增趋势">
      {trend.map(({ bucket, words, sentences, total }) => (
        <FigureRow
          key={bucket}
          label={bucketLabel(bucket, language)}
          localize={false}
          bars={[
            { share: words / top, color: colors.primary },
            { share: sentences / top, color: secondSeriesColor },
          ]}
          value={numberText(total, language)}
        />
      ))}
      <Text style={kit.meta}>
        {trend.length > 0 ? "橙色为词汇，浅蓝色为句子。" : "当前范围内还没有新增记录。"}
      </Text>
    </FigureSection>
  );
}

type ConsumptionRow = MobileStatistics["consumptionTrend"][number];

type ConsumptionTrendProps = {
  title: string;
  rows: readonly ConsumptionRow[];
  /**
   * Names the field to read from each row and with it the unit: seconds are written as a duration,
   * words as a count.
   */
  figure: "listeningSeconds" | "readingWords";
};

/**
 * Serves both listening and reading, one figure at a time, because seconds and words have no
 * common scale.
 */
export function ConsumptionTrend({ title, rows, figure }: ConsumptionTrendProps) {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  const top = most(rows.map((row) => row[figure]));
  const text = (value: number) =>
    figure === "listeningSeconds" ? studyDuration(value) : fillCopy("{count} 词", { count: value });
  return (
    <FigureSection title={title}>
      {rows.map((row) => (
        <FigureRow
          key={row.bucket}
          label={bucketLabel(row.bucket, language)}
          localize={false}
          bars={[{ share: row[figure] / top }]}
          value={text(row[figure])}
        />
      ))}
      {rows.length === 0 && <Text style={kit.meta}>此时间范围内暂无学习记录。</Text>}
    </FigureSection>
  );
}

/**
 * The counts carry no names: the entry at a position belongs to the status at the same position in
 * learningStatuses. Reordering one without the other would put figures under the wrong status.
 */
export function MasteryFigures({ title, counts }: { title: string; counts: MasteryCounts }) {
  const language = useInterfaceLanguage();
  return (
    <FigureSection title={title}>
      {learningStatuses.map((status, index) => {
        // A status without an entry counts as 0 and keeps its row. Counts of 2, 8 and 0 give
        // shares of 0.25, 1 and 0.
        const count = counts[index] ?? 0;
        return (
          <FigureRow
            key={status}
            stacked
            label={learningStatusLabels[status]}
            bars={[{ share: count / most(counts) }]}
            value={numberText(count, language)}
          />
        );
      })}
    </FigureSection>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", gap },
  full: { width: "100%" },
  metric: { gap: 4 },
  figure: { fontSize: 24, lineHeight: 32, fontWeight: "700", fontVariant: ["tabular-nums"] },
});
