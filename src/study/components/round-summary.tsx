import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { cardCount } from "@/model/card-count";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { isSettled } from "../study-round-state";
import { roundFigures } from "../study-round-stats";
import type { StudySessionView } from "../use-study-session";

/** What the round has come to, what is still to come, and the way to more cards. */
export function RoundSummary({ session }: { session: StudySessionView }) {
  const kit = useMobileStyles();
  const { state, queue, counts, due } = session;
  const { answers, correct } = state.stats;
  const { newCards, reviewedCards, accuracy } = roundFigures(state.stats);
  const { newCount = 0, dailyNewCards = 0, reviewCount = 0, dailyReviewCards = 0 } = queue ?? {};
  const isWaiting = counts.waiting > 0;
  return (
    <>
      <Surface emphasis>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          本轮学习统计
        </Text>
        <View>
          <Text>{`学习新卡 ${newCards}`}</Text>
          <Text>{`复习卡片 ${reviewedCards}`}</Text>
          <Text>{`正确率 ${accuracy}`}</Text>
        </View>
        <Text style={kit.meta}>
          {answers > 0
            ? `卡片数量去重；本轮正确 ${correct} / ${answers} 次，“忘记了”计为错误。`
            : "本轮尚无评分记录。"}
        </Text>
      </Surface>
      <Surface>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          {isWaiting ? "等待下一学习步骤" : "本轮已完成"}
        </Text>
        {(due > 0 || isWaiting) && (
          <Text size="sm">
            {due > 0 ? "到期卡片已就绪，可手动继续复习。" : "卡片尚未到期，到期后可手动继续复习。"}
          </Text>
        )}
        {isWaiting && <NextPractice session={session} />}
        <Text size="sm" tone="muted">
          {`今日新卡 ${newCount}/${dailyNewCards}，复习 ${reviewCount}/${dailyReviewCards}；仍有 ${due} 张到期卡`}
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
  const times = (queue?.items ?? []).map(({ nextReviewAt }) => Date.parse(nextReviewAt ?? ""));
  const next = Math.min(...times.filter((time) => time > now));
  if (!Number.isFinite(next)) return null;
  const time = new Date(next).toLocaleString(language, { dateStyle: "medium", timeStyle: "short" });
  return <Text localize={false} size="sm">{`${copy("下次巩固：", "Next practice: ")}${time}`}</Text>;
}

function MoreCards({ session }: { session: StudySessionView }) {
  const copy = useZavCopy();
  const { state, flow, newCardCount, setNewCardCount } = session;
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
  button: { flex: 1 },
});
