/*
 * Draws one bar for each day in a row that scrolls sideways, with a dashed line for the daily
 * review goal when the scale asks for it. Bars, line and touch columns use the same measures from
 * dueChart, so they stay aligned. The selected day belongs to the caller: a press reports a day,
 * and shownDay colours its bar.
 */
import { ScrollView, View } from "react-native";
import { Line, Rect, Svg } from "react-native-svg";
import type { z } from "zod";
import { PressableView } from "@/ui/pressable-view";
import { useThemeColors } from "@/ui/theme";
import { dueChart, dueScale } from "../fsrs-charts";
import type { fsrsStatisticsSchema } from "../fsrs-statistics";

type DueChartProps = {
  statistics: Pick<z.output<typeof fsrsStatisticsSchema>, "due" | "dailyReviewCards">;
  shownDay: string;
  onSelect: (day: string) => void;
};

/** How many cards come due on each day. */
export function DueChart({ statistics, shownDay, onSelect }: DueChartProps) {
  const { colors } = useThemeColors();
  const { due, dailyReviewCards } = statistics;
  const { slot, bar, height, base, reach, minWidth } = dueChart;
  const { showGoal, top } = dueScale(statistics);
  // In SVG, y grows downwards, so heights are taken from the base. A day whose count equals
  // dailyReviewCards has its top exactly on this line.
  const goal = base - (dailyReviewCards / top) * reach;
  // To a screen reader the chart is one image with all days and counts in its label, so the touch
  // columns below are not offered separately.
  return (
    <ScrollView horizontal style={{ flexGrow: 0 }}>
      <View accessible role="img" aria-label={due.map(({ day, count }) => `${day}: ${count}`).join(", ")}>
        <Svg width={Math.max(minWidth, due.length * slot)} height={height}>
          {due.map(({ day, count }, index) => {
            // A count of half the top value gives half the reach. Bars are drawn at least 2 high,
            // so a day with no cards still shows a mark.
            const tall = (count / top) * reach;
            return (
              <Rect
                key={day}
                x={index * slot + (slot - bar) / 2}
                y={base - tall}
                width={bar}
                height={Math.max(2, tall)}
                rx={3}
                fill={day === shownDay ? colors.primary : colors.mutedForeground}
              />
            );
          })}
          {showGoal && (
            <Line
              x1={0}
              y1={goal}
              x2={due.length * slot}
              y2={goal}
              stroke={colors.primary}
              strokeDasharray="4 4"
            />
          )}
        </Svg>
        {/* Short bars are hard to hit: the whole column answers. */}
        {due.map(({ day }, index) => (
          <PressableView
            key={day}
            accessible={false}
            onPress={() => onSelect(day)}
            style={{ position: "absolute", left: index * slot, width: slot, height }}
          />
        ))}
      </View>
    </ScrollView>
  );
}
