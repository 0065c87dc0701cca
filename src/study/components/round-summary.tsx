/*
 * Closes a round with its result, the day's totals and the ways to go on. RoundSummary reads
 * everything from the session and chooses between NothingToStudy and RoundResult; NextPractice
 * adds the time of the nearest waiting card. Both buttons lead to flow.restart, one for due
 * reviews and the other, in MoreCards, for a chosen number of new cards.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { cardCount } from "@/model/card-count";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { isSettled } from "../study-round-state";
import type { StudySessionView } from "../use-study-session";
import { NothingToStudy, RoundResult } from "./round-result";

/** What the round has come to, what is still to come, and the way to more cards. */
export function RoundSummary({ session }: { session: StudySessionView }) {
  const { state, queue, counts, due } = session;
  // Without a queue every total is 0, so the line of totals can still be drawn.
  const { newCount = 0, dailyNewCards = 0, reviewCount = 0, dailyReviewCards = 0 } = queue ?? {};
  const isWaiting = counts.waiting > 0;
  // A round for new cards counts only the cards in its own stats, while other modes also accept
  // what was done earlier in the day. With no cards in the stats and 12 new ones today, mode "new"
  // gives false and any other mode gives true.
  const hasStudied = state.stats.cards.size > 0 || (state.input.mode !== "new" && newCount + reviewCount > 0);
  // One due or waiting card is enough to show the result instead of the empty notice, even if
  // nothing was studied.
  const isEmpty = !hasStudied && !isWaiting && due === 0;
  return (
    <>
      {isEmpty ? (
        <NothingToStudy askedForMore={state.input.mode === "new"} />
      ) : (
        <RoundResult stats={state.stats} waiting={isWaiting} />
      )}
      <Surface>
        {(due > 0 || isWaiting) && (
          <Text size="sm">
            {due > 0 ? "到期卡片已就绪，可手动继续复习。" : "卡片尚未到期，到期后可手动继续复习。"}
          </Text>
        )}
        {isWaiting && <NextPractice session={session} />}
        <Text size="sm" tone="muted">
          {fillCopy("今日新卡 {newCards}/{newGoal}，复习 {reviews}/{reviewGoal}；仍有 {due} 张到期卡", {
            newCards: newCount,
            newGoal: dailyNewCards,
            reviews: reviewCount,
            reviewGoal: dailyReviewCards,
            due,
          })}
        </Text>
      </Surface>
      <MoreCards session={session} />
      {due > 0 && (
        <PrimaryButton
          disabled={!isSettled(state) || state.failed !== null}
          onPress={() => session.flow.restart({ mode: "reviews" })}
        >
          继续复习
        </PrimaryButton>
      )}
    </>
  );
}

function NextPractice({ session: { queue, now } }: { session: StudySessionView }) {
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // A date that cannot be parsed becomes NaN. No comparison with NaN is true, so the filter below
  // drops it together with the times already past.
  const times = (queue?.items ?? []).map(({ nextReviewAt }) => Date.parse(nextReviewAt ?? ""));
  // With now at 1000 and times of 900, 1500 and 1200, this gives 1200. With no time left Math.min
  // returns Infinity, and the next line then draws nothing rather than format it.
  const next = Math.min(...times.filter((time) => time > now));
  if (!Number.isFinite(next)) return null;
  const time = momentText(next, language);
  return <Text localize={false} size="sm">{`${copy("下次巩固：", "Next practice: ")}${time}`}</Text>;
}

function MoreCards({ session }: { session: StudySessionView }) {
  const copy = useZavCopy();
  const { state, flow, newCardCount, setNewCardCount } = session;
  // The field holds raw text, and cardCount makes the number of it. A result that is 0 or missing
  // disables the button, and onPress checks it again before the restart.
  const count = cardCount(newCardCount);
  return (
    <Surface>
      <Text size="sm" style={styles.label}>
        再学新卡数量
      </Text>
      <View style={styles.more}>
        <Input
          accessibilityLabel={copy("新卡数量")}
          value={newCardCount}
          onChangeText={setNewCardCount}
          keyboardType="number-pad"
          disableFullscreenUI
          style={styles.count}
        />
        <Button
          variant="secondary"
          size="lg"
          disabled={!count || !isSettled(state)}
          onPress={() => count && flow.restart({ mode: "new", count })}
          style={styles.button}
        >
          <ButtonText variant="secondary">再学一些新卡</ButtonText>
        </Button>
      </View>
    </Surface>
  );
}

const styles = StyleSheet.create({
  label: { fontWeight: "600" },
  more: { flexDirection: "row", alignItems: "center", gap: 10 },
  count: { width: 84, textAlign: "center" },
  // Large letters take a second line.
  button: { flex: 1, minHeight: 48, paddingVertical: 8 },
});
