/*
 * Shows what there is to study today and leads into the review. The plan query decides between an
 * error with a retry, a placeholder of about the usual height, and the plan itself. The main
 * figures are counted from the queue's cards at the current study time, so a waiting card can
 * become ready without a new reply, while the goals use the day's totals as the reply gave them.
 * The counts are made once and shared with the details.
 */
import { Link } from "expo-router";
import { useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import type { ReviewQueue } from "./review-records";
import { type StudyCounts, studyCounts } from "./study-clock";
import { useStudyPlan } from "./study-plan";
import { useStudyNow } from "./use-study-now";

type StudyPlanCardProps = {
  /** Smaller figures. */
  compact?: boolean;
  /** How far the day's goals have come; shown unless the card is compact. */
  showDetails?: boolean;
};

/** The room for figures, goals and button, so that nothing below moves when the plan comes. */
function usualPlanHeight(compact: boolean, showDetails: boolean, fontScale: number) {
  // Text grows with the learner's font scale and the rest does not, so the two are added up apart.
  // The 32 and 38 match the line heights of the figures in the styles below and have to change
  // with them. At scale 1 the full card gets 115 + 114 = 229, a compact one without details 49 +
  // 56 = 105.
  const letters = 17 + (compact ? 32 : 38) + (showDetails ? 60 : 0);
  const others = 12 + 44 + (showDetails ? 58 : 0);
  return letters * fontScale + others;
}

/** Today's study, and the way into it. */
export function StudyPlanCard({ compact = false, showDetails = !compact }: StudyPlanCardProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const [guideOpen, setGuideOpen] = useState(false);
  const plan = useStudyPlan();
  const { fontScale } = useWindowDimensions();
  // The error is checked before the data, so a failed refresh takes the place of figures that were
  // already loaded. Its retry reads the study setup first and then the plan.
  return (
    <Surface emphasis>
      <View style={styles.titleRow}>
        <Text
          accessibilityRole="header"
          aria-level={2}
          numberOfLines={1}
          style={[kit.sectionTitle, styles.title]}
        >
          今日学习
        </Text>
        <Pill
          label="学习说明"
          active={guideOpen}
          aria-expanded={guideOpen}
          onPress={() => setGuideOpen(!guideOpen)}
        />
      </View>
      {guideOpen && <StudyGuide />}
      {plan.error ? (
        <DataState
          title="学习计划加载失败"
          detail={copy(failureText(plan.error))}
          onRetry={() => void plan.refetch()}
        />
      ) : plan.isPending || !plan.data ? (
        <View style={{ minHeight: usualPlanHeight(compact, showDetails, fontScale) }}>
          <DataState loading title="正在准备学习计划" />
        </View>
      ) : (
        <Plan queue={plan.data} fetchedAt={plan.dataUpdatedAt} compact={compact} showDetails={showDetails} />
      )}
    </Surface>
  );
}

function StudyGuide() {
  return (
    <View>
      <Text size="sm" tone="muted">
        先回想，再看答案并评分。短期巩固是新学或遗忘后的分钟级练习；等待项到期后才可练习。每日计划不是上限，设为
        0 只停止自动安排。
      </Text>
      <TextLink href="/review-guide" label="完整复习指南" />
    </View>
  );
}

type PlanProps = { queue: ReviewQueue; fetchedAt: number; compact: boolean; showDetails: boolean };

function Plan({ queue, fetchedAt, compact, showDetails }: PlanProps) {
  const copy = useZavCopy();
  const counts = studyCounts(queue.items, useStudyNow(queue.serverNow, fetchedAt));
  const { ready, newCards, reviews, shortTerm, waiting } = counts;
  // Due cards beyond those that can be studied from this queue: with 12 due in all, 5 reviews and
  // 2 short-term steps, 5 are left. New cards are not subtracted. A step that comes due later
  // raises shortTerm while allDue stays as sent, so the line below is shown only for a result
  // above 0.
  const furtherDue = queue.allDue - reviews - shortTerm;
  // Cards that still wait do not count as work by themselves. Only the button's label depends on
  // this; the link is the same either way.
  const hasWork = ready.length > 0 || queue.allDue > 0;
  return (
    <>
      <View style={styles.figures}>
        <Figure label={copy("待学习新卡")} value={newCards} compact={compact} />
        <Figure label={copy("待复习")} value={reviews} compact={compact} />
        <Figure label={copy("短期巩固", "Short-term practice")} value={shortTerm} compact={compact} />
      </View>
      {waiting > 0 && (
        <Text size="sm" tone="muted">
          {fillCopy("还有 {count} 张等待到期", { count: waiting })}
        </Text>
      )}
      {showDetails && <Details queue={queue} counts={counts} />}
      {furtherDue > 0 && (
        <Text size="sm" tone="muted">
          {fillCopy("另有 {count} 张已到期，可主动继续复习。", { count: furtherDue })}
        </Text>
      )}
      <Link href="/review" asChild>
        <PrimaryButton>{hasWork ? "开始学习 →" : "查看学习安排 →"}</PrimaryButton>
      </Link>
    </>
  );
}

function Figure({ label, value, compact }: { label: string; value: number; compact: boolean }) {
  const kit = useMobileStyles();
  const figure = numberText(value, useInterfaceLanguage());
  // The view is one element for screen readers, which hear label and number together. The label
  // was translated by the caller and the number is already formatted, so neither text is localized
  // again.
  return (
    <View accessible accessibilityLabel={`${label}: ${figure}`} style={styles.figure}>
      <Text localize={false} style={kit.meta}>
        {label}
      </Text>
      <Text localize={false} style={[styles.number, compact && styles.numberCompact]}>
        {figure}
      </Text>
    </View>
  );
}

function Details({ queue, counts }: { queue: ReviewQueue; counts: StudyCounts }) {
  // These two count the steps that still wait as well, unlike the short-term figure above: with
  // three learning steps of which one is due, that figure says 1 and this line says 3.
  return (
    <View style={styles.details}>
      <Text size="sm" tone="muted">
        {fillCopy("短期巩固：新学习 {learning} · 重新学习 {relearning}", {
          learning: counts.learning,
          relearning: counts.relearning,
        })}
      </Text>
      <Goal label="今日新卡" done={queue.newCount} goal={queue.dailyNewCards} />
      <Goal label="今日复习" done={queue.reviewCount} goal={queue.dailyReviewCards} />
    </View>
  );
}

function Goal({ label, done, goal }: { label: string; done: number; goal: number }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // A goal of 0 has no share to show, and dividing by it would give no usable number, so a note
  // stands in for the bar. With 5 of 20 done the bar gets 25.
  return (
    <View style={styles.goal}>
      <Text
        localize={false}
        size="sm"
      >{`${copy(label)} ${numberText(done, language)} / ${numberText(goal, language)}`}</Text>
      {goal > 0 ? (
        <ProgressBar label={label} value={(done / goal) * 100} />
      ) : (
        <Text style={kit.meta}>自动安排已关闭，仍可主动学习。</Text>
      )}
    </View>
  );
}

/**
 * Tabular digits share one width, so a changing count does not shift its neighbours. numberCompact
 * has to follow number in the style list, since it replaces only the size and the line height.
 */
const styles = StyleSheet.create({
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1 },
  figures: { flexDirection: "row", flexWrap: "wrap", columnGap: 24, rowGap: 8 },
  figure: { flexGrow: 1 },
  number: { fontSize: 30, lineHeight: 38, fontWeight: "700", fontVariant: ["tabular-nums"] },
  numberCompact: { fontSize: 24, lineHeight: 32 },
  details: { gap: 10 },
  goal: { gap: 6 },
});
