/*
 * Puts the study screen together from a single useStudySession call. As long as there is a card, a
 * queue and no block, the card page is shown, and CurrentCard turns the session into the props and
 * callbacks of StudyCardView. Otherwise an ordinary page shows the error, a loading skeleton or
 * the summary of the round. The session is shared by both pages, so moving between them does not
 * start it again.
 */
import { StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { fillCopy } from "@/i18n/fill-copy";
import { isEnglish } from "@/model/is-english";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { MobileKeyboardView } from "@/ui/keyboard-view";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import { reviewCardKey, reviewPreviewTime } from "../review-queue";
import type { ReviewQueue, ReviewQueueCard } from "../review-records";
import type { StudyCounts } from "../study-clock";
import { isSettled } from "../study-round-state";
import { type StudySessionInput, type StudySessionView, useStudySession } from "../use-study-session";
import { RoundSummary } from "./round-summary";
import { StudyCardView } from "./study-card-view";
import { StudyError } from "./study-error";

/** Cards one after another, then what the round has come to. */
export function StudySession(props: StudySessionInput) {
  const session = useStudySession(props);
  const { card, queue, blocked, isPending, counts } = session;
  // A selection marks a wordbook session, which changes the title and the path given to useBack.
  const header = <SessionHeader wordbook={props.selection !== undefined} />;
  // A block wins over a card that is still at hand. The key below gives each card its own mount,
  // so the grant to speak and the scroll position do not pass from one card to the next.
  if (card && queue && !blocked)
    return (
      <StudyCardPage>
        {header}
        <CountsLine counts={counts} />
        <CurrentCard key={reviewCardKey(card)} card={card} queue={queue} session={session} />
      </StudyCardPage>
    );
  // An error alone is not enough: with a queue already loaded, the summary can still be drawn
  // under the StudyError. Without a queue, or when blocked, only the error remains. This is
  // checked before isPending, so a failed start does not sit under a loading skeleton.
  const failed = blocked || (!queue && session.error !== undefined);
  return (
    <Page maxWidth={adaptiveLayout.formWidth}>
      {header}
      <StatisticsLink />
      {queue && <CountsLine counts={counts} />}
      <StudyError session={session} />
      {failed ? null : isPending ? (
        <DataState loading skeleton="card" title="正在准备卡片…" />
      ) : (
        <RoundSummary session={session} />
      )}
    </Page>
  );
}

/** The card fills the screen between the insets, so that its buttons stay under the thumb. */
function StudyCardPage({ children }: { children: React.ReactNode }) {
  const { colors } = useThemeColors();
  return (
    <MobileKeyboardView style={[styles.fill, { backgroundColor: colors.background }]}>
      <SafeAreaView style={styles.fill}>
        <View style={styles.column}>{children}</View>
      </SafeAreaView>
    </MobileKeyboardView>
  );
}

function SessionHeader({ wordbook }: { wordbook: boolean }) {
  const kit = useMobileStyles();
  const back = useBack(wordbook ? "/(tabs)/mine" : "/(tabs)/learn");
  return (
    <Header
      title={wordbook ? "背单词" : "单词复习"}
      onBack={back}
      action={
        <PressableLink href="/review-guide" style={styles.link}>
          <Text style={kit.sectionActionText}>学习说明</Text>
        </PressableLink>
      }
    />
  );
}

function StatisticsLink() {
  const kit = useMobileStyles();
  return (
    <PressableLink href="/statistics" style={[styles.link, styles.statistics]}>
      <Text style={kit.sectionActionText}>← 统计</Text>
    </PressableLink>
  );
}

function CountsLine({ counts: { newCards, reviews, shortTerm, waiting } }: { counts: StudyCounts }) {
  const kit = useMobileStyles();
  // The waiting part appears only above zero. Counts of 5, 12, 3 and 0 give "新卡 5 · 复习 12 · 巩固 3";
  // the shorter line has no slot for the fourth value, which is passed all the same.
  const line =
    waiting > 0
      ? "新卡 {newCards} · 复习 {reviews} · 巩固 {shortTerm} · 等待 {waiting}"
      : "新卡 {newCards} · 复习 {reviews} · 巩固 {shortTerm}";
  return <Text style={kit.meta}>{fillCopy(line, { newCards, reviews, shortTerm, waiting })}</Text>;
}

type CurrentCardProps = { card: ReviewQueueCard; queue: ReviewQueue; session: StudySessionView };

/**
 * Grading, skipping and mastering are bound to this card here, and void marks that nobody waits
 * for their result. The controls stay disabled until the round is settled and state.failed is
 * null, so after a failure the way on is through the notice. Full mode offers four ratings, any
 * other only 1 and 3, and their order also sets which key gives which rating.
 */
function CurrentCard({ card, queue, session }: CurrentCardProps) {
  const { flow, state, revealed } = session;
  return (
    <StudyCardView
      item={card}
      revealed={revealed}
      // Also "en-GB" and the like: there is a sound for their words, too.
      english={isEnglish(card.language ?? "en")}
      pronunciation={queue.studyPronunciation}
      previewFrom={reviewPreviewTime(card, queue)}
      disabled={!isSettled(state) || state.failed !== null}
      ratings={queue.ratingMode === "full" ? [1, 2, 3, 4] : [1, 3]}
      notice={session.error !== undefined && <StudyError session={session} />}
      onReveal={flow.reveal}
      onGrade={(rating) => void flow.grade(card, rating)}
      onSkip={() => void flow.skip(card)}
      onMaster={() => void flow.master(card)}
    />
  );
}

/**
 * The statistics link is at least 44 high to be easy to touch, but margins of -12 above and below
 * make it take up only 20 in the layout at that height.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  column: {
    flex: 1,
    width: "100%",
    maxWidth: adaptiveLayout.formWidth,
    alignSelf: "center",
    paddingHorizontal: 22,
    paddingTop: 4,
  },
  link: { alignSelf: "flex-start", justifyContent: "center", minHeight: 44 },
  // Its touch area reaches into the gaps around it.
  statistics: { marginVertical: -12 },
});
