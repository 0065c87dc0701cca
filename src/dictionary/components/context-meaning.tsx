/*
 * Draws a tinted box with the meaning that a word has in its sentence, read entirely from the
 * look-up state handed in. The frame and heading stay the same while the inner part shows a
 * translation, progress, a failure with a retry, or a notice that there is nothing. The exported
 * check lets a caller know beforehand whether one of the first three applies.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { CreditReason } from "@/account/credit-reason";
import { MobileAiCreditSpend } from "@/account/credits-notices";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";
import type { WordLookupState } from "../use-word-lookup";
import { RetryLine } from "./retry-line";

/** Whether there is more to say than that there is no meaning. */
export const hasContextNews = ({ shown, generated }: WordLookupState) =>
  Boolean(shown?.translation.trim()) || generated.isFetching || generated.isError;

/** What the word means in its sentence. */
export function ContextMeaning({ lookup }: { lookup: WordLookupState }) {
  const { colors, accents } = useThemeColors();
  return (
    <View style={[styles.box, { backgroundColor: accents.accentSurface }]}>
      <View style={styles.heading}>
        <ZavIcon outline size={14} color={colors.primary} />
        <Text size="xs" tone="muted" style={styles.label}>
          上下文释义
        </Text>
      </View>
      <Meaning lookup={lookup} />
    </View>
  );
}

function Meaning({ lookup }: { lookup: WordLookupState }) {
  const { shown, generated, isExplained, creditOperationId } = lookup;
  const { colors } = useThemeColors();
  // A translation wins over the state of the request, so one that is there stays visible during
  // another fetch or after a failure. One made of spaces alone counts as missing and falls
  // through.
  if (shown?.translation.trim())
    return (
      <>
        <Text localize={false} style={styles.translation}>
          {shown.partOfSpeech && (
            <Text localize={false} style={[styles.partOfSpeech, { color: colors.mutedForeground }]}>
              {`${shown.partOfSpeech} `}
            </Text>
          )}
          {shown.translation}
        </Text>
        {creditOperationId && <MobileAiCreditSpend operationId={creditOperationId} />}
      </>
    );
  // Asked before the error: if a retry runs while the earlier error is still held, progress is
  // shown in place of the retry line.
  if (generated.isFetching)
    return (
      <View style={styles.heading}>
        <ActivityIndicator size="small" color={colors.primary} />
        <Text size="sm" tone="muted">
          正在加载上下文释义…
        </Text>
      </View>
    );
  if (generated.error)
    return (
      <>
        <CreditReason failure={generated.error} isExplained={isExplained}>
          <AlertText>{failureText(generated.error)}</AlertText>
        </CreditReason>
        <RetryLine label="重试语境释义" onPress={() => generated.refetch()} />
      </>
    );
  // Reached with no translation, no request under way and no error, hence also when no request was
  // ever made.
  return (
    <Text size="sm" tone="muted">
      暂无上下文释义
    </Text>
  );
}

const styles = StyleSheet.create({
  box: { gap: 6, borderRadius: 12, padding: 12 },
  heading: { flexDirection: "row", alignItems: "center", gap: 6 },
  label: { fontWeight: "600" },
  translation: { fontSize: 16, lineHeight: 24, fontWeight: "600" },
  partOfSpeech: { fontSize: 13, fontWeight: "400" },
});
