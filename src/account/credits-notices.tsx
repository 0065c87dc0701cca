/*
 * Small notices about credits: why AI work is held back, the way to more, and what one reply cost.
 * `MobileAiCreditBudget` turns the budget state into one message and adds what helps, a retry
 * after an error or `MoreCredits` when nothing is left. `MobileAiCreditSpend` follows a single
 * operation through its own query and shares the retry button.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { microcreditsPerCredit } from "@/server/credits/credits";
import type { MobileAiCreditBudgetState } from "@/server/credits/credits-budget";
import { useMobileCreditOperation, useMobileDailyCreditClaim } from "@/server/credits/queries";
import { Button, ButtonText } from "@/ui/button";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { exactText } from "./credit-amounts";

/**
 * The order decides which message wins: an error before loading, loading before a pause, a pause
 * before the balance. An unknown balance gives no message, while 0 or less counts as used up.
 */
function budgetMessage({ error, loading, mode, available }: MobileAiCreditBudgetState) {
  if (error) return "积分加载失败";
  if (loading) return "正在读取积分…";
  if (mode === "paused") return "AI 生成暂时暂停";
  return available !== undefined && available <= 0 ? "积分不足，已有内容仍可免费查看" : undefined;
}

type BudgetProps = { value: MobileAiCreditBudgetState; disabled?: boolean };

/** Says why AI work cannot start; nothing while it can. */
export function MobileAiCreditBudget({ value, disabled = false }: BudgetProps) {
  const message = budgetMessage(value);
  if (!message) return null;
  // Loading is a passing state and gets no alert role; the other messages do.
  const { error, loading, available, retry } = value;
  return (
    <View style={styles.budget}>
      <Text role={loading ? undefined : "alert"} style={styles.small}>
        {message}
      </Text>
      {!error && !loading && available !== undefined && available <= 0 && <MoreCredits />}
      {error && <RetryButton label="重新读取积分" disabled={disabled} onPress={retry} />}
    </View>
  );
}

/** The way to more: today's free credits come before those that are bought. */
export function MoreCredits() {
  // Until the claim has loaded there is no `data`, and the link speaks of topping up. Both labels
  // lead to the same screen. The amount is in microcredits: 50_000_000 becomes 50.
  const { data } = useMobileDailyCreditClaim();
  const label = data?.canClaim
    ? fillCopy("免费领取今天的 {credits} 积分", { credits: data.amount / microcreditsPerCredit })
    : "充值积分";
  return <TextLink href="/credits" label={label} />;
}

/** What one charged reply really cost. */
export function MobileAiCreditSpend({ operationId }: { operationId: string }) {
  const language = useInterfaceLanguage();
  const { data, isError, refetch } = useMobileCreditOperation(operationId);
  // One row without a count is enough. The test is for `null`, since 0 tokens is a real count.
  const unreported =
    data?.anomaly === "missing_ai_usage" ||
    data?.usage.some(({ inputTokens, outputTokens }) => inputTokens === null || outputTokens === null);
  let message = "正在核对实际消耗…";
  // An error wins over data that the query may still hold from an earlier read. A running
  // operation keeps the first message, so a settled amount is shown only once the status has moved
  // on.
  if (isError) message = "消耗查询失败，请重试";
  else if (data && data.status !== "running")
    message = fillCopy("本次实际消耗 {credits} 积分", { credits: exactText(data.settledAmount, language) });
  return (
    <View style={styles.spend}>
      <Text tone="muted" style={styles.small}>
        {message}
      </Text>
      {unreported && (
        <Text tone="muted" style={styles.small}>
          部分用量未返回，该部分未估算扣费。
        </Text>
      )}
      {isError && <RetryButton label="重新查询消耗" onPress={refetch} />}
    </View>
  );
}

type RetryProps = { label: string; disabled?: boolean; onPress: () => unknown };

/**
 * `onPress` may return a promise, as `refetch` does. `void` drops it, so the outcome has to show
 * through the caller's query state.
 */
const RetryButton = ({ label, disabled, onPress }: RetryProps) => (
  <Button size="sm" variant="outline" disabled={disabled} onPress={() => void onPress()} style={styles.retry}>
    <ButtonText variant="outline">{label}</ButtonText>
  </Button>
);

const styles = StyleSheet.create({
  budget: { gap: 8 },
  spend: { gap: 4 },
  small: { fontSize: 11, lineHeight: 16 },
  retry: { alignSelf: "flex-start" },
});
