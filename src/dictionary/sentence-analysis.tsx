/*
 * Shows a sentence's translation and its written analysis, and offers to generate them when the
 * stored read finds nothing complete. The outer component finds the user and remounts the inner
 * one for each user, sentence and language. The inner one merges two sources, the stored analysis
 * and the one generated for credits, and draws whatever parts exist. The spend notice hangs on the
 * operation id alone, so it stays when a finished record takes the button away.
 */
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { CreditReason } from "@/account/credit-reason";
import { MobileAiCreditBudget, MobileAiCreditSpend } from "@/account/credits-notices";
import { prepareMarkdown, ZavMarkdown } from "@/assistant/markdown/zav-markdown";
import type { LearningLanguage } from "@/model/learning-languages";
import { useMobileAiCreditBudget } from "@/server/credits/credits-budget";
import { useUserId } from "@/server/session/use-user-id";
import { failureText } from "@/server/transport/failure-text";
import { Button, ButtonText } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { RetryLine } from "./components/retry-line";
import { isComplete, useStoredSentenceAnalysis } from "./queries";
import { useSentenceGeneration } from "./use-sentence-generation";

type SentenceAnalysisProps = {
  text: string;
  targetLanguage: LearningLanguage;
  cachedTranslation?: string | null;
};

/** All there is to say about a sentence: what is stored, or a way to have it written for credits. */
export function MobileSentenceAnalysis(props: SentenceAnalysisProps) {
  const userId = useUserId();
  // A new key discards the old content with its query observers. What the generation hook counts
  // as fetched since mounting, an error or a price, therefore cannot carry over from one sentence
  // or user to the next.
  const key = [userId ?? "anonymous", props.text, props.targetLanguage].join(":");
  return <MobileSentenceAnalysisContent key={key} userId={userId} {...props} />;
}

type ContentProps = SentenceAnalysisProps & { userId: string | undefined };

export function MobileSentenceAnalysisContent({
  text,
  targetLanguage,
  cachedTranslation,
  userId,
}: ContentProps) {
  const kit = useMobileStyles();
  const { danger } = useThemeColors();
  const budget = useMobileAiCreditBudget();
  const stored = useStoredSentenceAnalysis(text, targetLanguage, userId);
  const generation = useSentenceGeneration({ sentence: text, targetLanguage }, userId);
  const { generating, error, operationId } = generation;
  // Preparation starts on mount, whether or not there is markdown to draw yet. A rejection is
  // swallowed here, so it does not surface as an unhandled promise.
  useEffect(() => {
    prepareMarkdown().catch(() => {});
  }, []);
  // A generated record wins over the stored one, which may still be the older, incomplete read.
  const record = generation.record ?? stored.data;
  // With || an empty translation in the record also gives way to the cached one; ?? would keep the
  // empty string.
  const translation = record?.structured?.translation || cachedTranslation;
  // Generation costs credits, so it is offered only after the stored read has succeeded. While
  // that read loads or has failed, this stays false and a failure offers the retry line instead. A
  // successful read without a record makes it true.
  const incomplete = stored.isSuccess && !(record && isComplete(record));
  return (
    <View style={styles.content}>
      {translation && (
        <Text localize={false} selectable style={styles.translation}>
          {translation}
        </Text>
      )}
      {record?.markdown && <ZavMarkdown text={record.markdown} />}
      {stored.isLoading && <Text style={kit.meta}>正在读取已有解析…</Text>}
      {stored.isError && <RetryLine label="已有解析加载失败，轻点重试" onPress={() => stored.refetch()} />}
      {incomplete && (
        <>
          <MobileAiCreditBudget value={budget} disabled={generating} />
          <Button disabled={!budget.canGenerate || generating} onPress={generation.generate}>
            <ButtonText>{generating ? "正在生成…" : "生成翻译与解析"}</ButtonText>
          </Button>
          {error && (
            <CreditReason failure={error} isExplained={false}>
              <Text role="alert" style={[kit.meta, { color: danger }]}>
                {failureText(error, "生成失败，请重试")}
              </Text>
            </CreditReason>
          )}
        </>
      )}
      {operationId && <MobileAiCreditSpend operationId={operationId} />}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12 },
  translation: { fontSize: 16, lineHeight: 25 },
});
