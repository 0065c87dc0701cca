/*
 * Shows the learning statistics. The plan card and the scheduler's panel stand above the choice of
 * period and do not take it, while the figures below are queried for the chosen one. The screen
 * holds the period and the calendar's month, and hands the calendar down as a ready element. The
 * figures part then decides between loading, failure and content, and gives the calendar its place
 * among the cards.
 */
import { type ReactNode, useState } from "react";
import type { StatisticsRange } from "@/model/statistics-input";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { useMobileStatisticsQuery } from "@/server/data/study-figures";
import { CardColumns } from "@/ui/card-columns";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { SegmentedControl } from "@/ui/segmented-control";
import { useBack } from "@/ui/use-back";
import { monthsLater } from "./calendar-days";
import { MobileFsrsStatistics } from "./components/fsrs-panel";
import { MonthCalendar } from "./components/month-calendar";
import { ConsumptionTrend, MasteryFigures, MetricGrid, NewNotesTrend } from "./components/period-figures";
import { StudyPlanCard } from "./study-plan-card";

const periods: { value: StatisticsRange; label: string }[] = [
  { value: "7d", label: "近 7 天" },
  { value: "30d", label: "近 30 天" },
  { value: "all", label: "全部" },
];

export function StatisticsScreen() {
  const [period, setPeriod] = useState<StatisticsRange>("30d");
  // Here, because the figures of another period take the calendar away while they load.
  const [month, setMonth] = useState(() => monthsLater(new Date(), 0));
  // useBack is a hook called inside the markup. That works because nothing returns before this
  // point; an early return or a condition around the header would change the order of hooks.
  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title="学习统计" onBack={useBack("/(tabs)/learn")} />
      <StudyPlanCard />
      <MobileFsrsStatistics />
      <SegmentedControl label="统计范围" options={periods} value={period} onChange={setPeriod} />
      <PeriodFigures period={period} calendar={<MonthCalendar month={month} onChange={setMonth} />} />
    </Page>
  );
}

function PeriodFigures({ period, calendar }: { period: StatisticsRange; calendar: ReactNode }) {
  const { data, isPending, isError, refetch } = useMobileStatisticsQuery(period);
  // The preferences hold nothing back: while they load or after they fail without data, the
  // calendar is merely left out and the figures still show.
  const preferences = useMobileLearningPreferencesQuery();
  useStudyRefresh(refetch);
  useStudyRefresh(preferences.refetch);
  if (isPending)
    return <DataState loading skeleton="card" title="正在加载统计" detail="正在汇总你的学习记录。" />;
  // Old figures would pass for today's, so a failure takes their place.
  if (isError)
    return <DataState title="统计加载失败" detail="请检查网络后重试。" onRetry={() => void refetch()} />;
  // With pending and failed ruled out, the data is known to be there, so the cards need no checks
  // of their own.
  return (
    <>
      <MetricGrid summary={data.summary} />
      <CardColumns>
        <NewNotesTrend trend={data.trend} />
        <ConsumptionTrend title="听力趋势" rows={data.consumptionTrend} figure="listeningSeconds" />
        <ConsumptionTrend title="阅读趋势" rows={data.consumptionTrend} figure="readingWords" />
        {preferences.data?.showLearningCalendar && calendar}
        <MasteryFigures title="词汇掌握度" counts={data.vocabularyStatusCounts} />
        <MasteryFigures title="句子掌握度" counts={data.sentenceStatusCounts} />
      </CardColumns>
    </>
  );
}
