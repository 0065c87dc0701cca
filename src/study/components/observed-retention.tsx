/*
 * Compares the share of cards the learner remembered with the share aimed at, as a total, as a
 * weekly line and as a list of weeks. A null rate means too few reviews and is kept apart from 0
 * throughout, so it turns into words in the text and must not be read as total forgetting. The
 * chart draws the weeks on the scale shared through the chart helpers, with the target as a dashed
 * line. Its label carries the same weekly figures for screen readers.
 */
import { StyleSheet, View } from "react-native";
import { Circle, Line, Svg } from "react-native-svg";
import type { z } from "zod";
import { fillCopy } from "@/i18n/fill-copy";
import { percentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { retentionChart, retentionPoints, retentionY } from "../fsrs-charts";
import type { fsrsStatisticsSchema } from "../fsrs-statistics";
import { FigureSection } from "./figure-section";

type RetentionProps = Pick<z.output<typeof fsrsStatisticsSchema>, "retention" | "targetRetention">;

/** How often the learner really remembered, beside what the scheduler aims at. */
export function ObservedRetention({ retention, targetRetention }: RetentionProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { fromDay, toDay, rate, total, weeks } = retention;
  // The test is for null and not for a falsy value, since a rate of 0 is a real result and has to
  // appear as a percentage.
  const weekRate = (value: number | null) =>
    value === null ? copy("数据不足", "Insufficient data") : percentText(value, language, 1);
  // Rounding gives whole percents and also hides what floating point leaves over: 0.57 * 100 is
  // 56.99999999999999 and becomes 57. The chart gets the unrounded target.
  const target = copy(fillCopy("目标 {percent}", { percent: Math.round(targetRetention * 100) }));
  // The three parts depend on different things. The large figure needs a total rate, the chart
  // needs at least one week with a rate, and the list shows every week, with remembered/total even
  // where the rate is missing. So a chart can appear under the text about too little data, or be
  // absent beneath a rate.
  return (
    <FigureSection title="实际记忆保持率">
      <Text localize={false} size="sm" tone="muted">{`${fromDay} — ${toDay} · ${target}`}</Text>
      {rate === null ? (
        <Text size="sm">{fillCopy("数据不足，已记录 {count} 次有效复习。", { count: total })}</Text>
      ) : (
        <Text localize={false} style={styles.rate}>
          {percentText(rate, language, 1)}
        </Text>
      )}
      {weeks.some((week) => week.rate !== null) && (
        <WeeklyChart
          weeks={weeks}
          target={targetRetention}
          label={weeks.map((week) => `${week.fromDay}: ${weekRate(week.rate)}`).join(", ")}
        />
      )}
      {weeks.map((week) => (
        <Text key={week.fromDay} style={kit.meta}>
          {fillCopy("{label}：{value}", {
            label: `${week.fromDay} — ${week.toDay}`,
            value: `${weekRate(week.rate)} · ${week.remembered}/${week.total}`,
          })}
        </Text>
      ))}
      <Text style={kit.meta}>
        统计正式复习中每天每张卡的首次回答，不含分钟级巩固；至少 20 次有效复习才显示比例。
      </Text>
    </FigureSection>
  );
}

type WeeklyChartProps = { weeks: readonly { rate: number | null }[]; target: number; label: string };

/**
 * The drawing has no text in it, so the whole view is one image whose label the caller builds from
 * the weeks.
 */
function WeeklyChart({ weeks, target, label }: WeeklyChartProps) {
  const { colors } = useThemeColors();
  const { width, height, left, span } = retentionChart;
  // The helper turns rates into coordinates, and the target goes through retentionY as well, so
  // both must use the same scale to be comparable.
  const { dots, lines } = retentionPoints(weeks);
  // The coordinates are in the units of the viewBox, which fits them to the width on the screen.
  // The x position serves as key, for a dot by itself and for a line by its end, so no two weeks
  // may share one.
  return (
    <View accessible role="img" aria-label={label}>
      <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`}>
        <Line
          x1={left}
          x2={left + span}
          y1={retentionY(target)}
          y2={retentionY(target)}
          stroke={colors.mutedForeground}
          strokeDasharray="4 4"
        />
        {lines.map(({ from, to }) => (
          <Line
            key={to.x}
            x1={from.x}
            y1={from.y}
            x2={to.x}
            y2={to.y}
            stroke={colors.primary}
            strokeWidth={2}
          />
        ))}
        {dots.map(({ x, y }) => (
          <Circle key={x} cx={x} cy={y} r={4} fill={colors.primary} />
        ))}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  rate: { fontSize: 30, lineHeight: 38, fontWeight: "700", fontVariant: ["tabular-nums"] },
});
