/*
 * Shows the review statistics for a window of 7 or 30 days. The panel holds the window length and
 * hands it to the query, so another segment asks for other figures, and a failure or a running
 * load takes the place of the whole group of cards. The picked day is kept in the panel as well:
 * it goes down to the section of due cards and comes back through a callback when a column is
 * tapped. That section falls back to the first day if the picked one is not among the loaded days.
 */
import { useState } from "react";
import { View } from "react-native";
import type { z } from "zod";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { CardColumns } from "@/ui/card-columns";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { dueScale } from "../fsrs-charts";
import type { fsrsStatisticsSchema } from "../fsrs-statistics";
import { useMobileFsrsStatistics } from "../study-plan";
import { DueChart } from "./due-chart";
import { FigureRow } from "./figure-rows";
import { FigureSection } from "./figure-section";
import { ObservedRetention } from "./observed-retention";

type FsrsStatistics = z.output<typeof fsrsStatisticsSchema>;

/**
 * The values are strings, so the panel converts both ways: String(days) on the way in, a
 * comparison with "30" on the way out. A third window needs that comparison changed too, since
 * whatever is not "30" becomes 7.
 */
const windows = [
  { value: "7", label: "未来 7 天" },
  { value: "30", label: "未来 30 天" },
];

/**
 * "short" has no entry because Intervals words it separately. A key found in neither place is
 * shown as it came.
 */
const intervalLabels: Record<string, string> = {
  "1-7": "1–7 天",
  "8-30": "8–30 天",
  "31-90": "31–90 天",
  "90+": "90 天以上",
};

/** What comes due, and how well it stays. */
export function MobileFsrsStatistics() {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const [days, setDays] = useState<7 | 30>(7);
  // Here, because the chart is away while another window loads.
  const [day, setDay] = useState<string>();
  // The error is tested before the data, so a failed reload replaces the cards even if older
  // figures are still held.
  const { data, error, isPending, refetch } = useMobileFsrsStatistics(days);
  return (
    <>
      <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
        记忆与复习
      </Text>
      <SegmentedControl
        label="记忆与复习"
        options={windows}
        value={String(days)}
        onChange={(value) => setDays(value === "30" ? 30 : 7)}
      />
      {error ? (
        <DataState
          title="记忆统计加载失败"
          detail={copy(failureText(error))}
          onRetry={() => void refetch()}
        />
      ) : isPending || !data ? (
        <DataState loading title="正在加载记忆统计" />
      ) : (
        <CardColumns>
          <UpcomingReviews statistics={data} selected={day} onSelect={setDay} />
          <ObservedRetention {...data} />
          <Intervals intervals={data.intervals} />
        </CardColumns>
      )}
    </>
  );
}

type UpcomingReviewsProps = {
  statistics: FsrsStatistics;
  selected: string | undefined;
  onSelect: (day: string) => void;
};

/**
 * Draws the chart only if at least one day has a card due. A list full of zeros gets the same
 * sentence as an empty list.
 */
function UpcomingReviews({ statistics, selected, onSelect }: UpcomingReviewsProps) {
  const kit = useMobileStyles();
  const { due, dailyReviewCards, overdue } = statistics;
  // The pick may belong to the other window. With day 20 picked in the 30-day window, a switch to
  // 7 days finds no match and shows the first day; the pick itself is not cleared, so going back
  // to 30 shows day 20 again. An empty list gives undefined, which the condition below has to
  // catch.
  const shown = due.find(({ day }) => day === selected) ?? due[0];
  return (
    <FigureSection title="未来到期量">
      <Text size="sm" tone="muted">
        {fillCopy("每日复习目标 {goal} 张 · 逾期 {overdue} 张", { goal: dailyReviewCards, overdue })}
      </Text>
      {shown && due.some(({ count }) => count > 0) ? (
        <>
          <DueChart statistics={statistics} shownDay={shown.day} onSelect={onSelect} />
          <Text size="sm">{fillCopy("{day} · 张数: {count}", { day: shown.day, count: shown.count })}</Text>
          <Text style={kit.meta}>
            {dueScale(statistics).showGoal
              ? "点击柱形查看日期与数量，虚线为每日目标。"
              : "点击柱形查看日期与数量。"}
          </Text>
        </>
      ) : (
        <Text size="sm">当前范围没有到期卡片。</Text>
      )}
    </FigureSection>
  );
}

/**
 * Draws one bar for each interval, in the order the statistics give them, with lengths relative to
 * the fullest interval.
 */
function Intervals({ intervals }: Pick<FsrsStatistics, "intervals">) {
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // The extra 0 covers an empty list, for which Math.max would return -Infinity. Counts of 4, 10
  // and 0 give a top of 10 and shares of 0.4, 1 and 0. A top of 0 leads to the text instead, so
  // the division below never has 0 under it.
  const top = Math.max(...intervals.map(({ count }) => count), 0);
  // The figures of the day's plan call the same thing by a longer name.
  const label = (key: string) =>
    key === "short" ? copy("短期巩固", "Short-term") : copy(intervalLabels[key] ?? key);
  // The labels have already gone through copy, which is why the rows are told not to localize
  // them.
  return (
    <FigureSection title="复习间隔分布">
      {top > 0 ? (
        <View style={{ gap: 10 }}>
          {intervals.map(({ key, count }) => (
            <FigureRow
              key={key}
              stacked
              label={label(key)}
              localize={false}
              bars={[{ share: count / top }]}
              value={numberText(count, language)}
            />
          ))}
        </View>
      ) : (
        <Text size="sm">暂无复习间隔数据。</Text>
      )}
    </FigureSection>
  );
}
