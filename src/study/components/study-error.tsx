/*
 * Shows the error of a session with two ways on, a retry and a reload of the cards, and draws
 * nothing when there is no error. The texts depend on the kind of error and on whether a rating
 * attempt is held.
 */
import { StyleSheet } from "react-native";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText } from "@/ui/button";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { isReviewConflict } from "../review-queue";
import { canStartOver } from "../study-round-state";
import type { StudySessionView } from "../use-study-session";

/** What went wrong, and the ways on. An answer that did not get through is sent again as it was. */
export function StudyError({ session }: { session: StudySessionView }) {
  const { error, state, retry, startOver } = session;
  if (!error) return null;
  // Handed to failureText as the wording to fall back on. A conflict has its own, since the
  // learner must know that the rating did not count.
  const otherwise = isReviewConflict(error)
    ? "刚才那张卡片已在另一台设备上改动，评分没有计入。"
    : "操作失败，请重试。";
  // The two buttons have separate gates: retry waits only for busy to end, while starting over
  // asks canStartOver.
  return (
    <Surface>
      <AlertText>{failureText(error, otherwise)}</AlertText>
      <SideBySide>
        <Button variant="outline" size="sm" disabled={state.busy} onPress={retry} style={styles.button}>
          <ButtonText variant="outline">{state.session.attempt ? "重试同一次评分" : "重试"}</ButtonText>
        </Button>
        <Button variant="ghost" size="sm" disabled={!canStartOver(state)} onPress={startOver}>
          <ButtonText variant="ghost">刷新卡片</ButtonText>
        </Button>
      </SideBySide>
    </Surface>
  );
}

const styles = StyleSheet.create({
  // Large letters take a second line.
  button: { maxWidth: "100%" },
});
