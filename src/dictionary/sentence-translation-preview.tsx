/*
 * Shows a short translation of one sentence in an overlay, with a way on to the full analysis. A
 * translation handed in by the caller goes first, and the stored analysis stands in when that is
 * missing or blank. The card then shows exactly one of four states: the meaning, a retry, a
 * skeleton or a note that there is none. Closing and moving on are left to the caller's callbacks.
 */
import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningLanguage } from "@/model/learning-languages";
import { useUserId } from "@/server/session/use-user-id";
import { useMobileStyles } from "@/ui/kit-styles";
import { Backdrop, Overlay } from "@/ui/overlay";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { stageColors } from "@/ui/theme-colors";
import { useStoredSentenceAnalysis } from "./queries";

type SentenceTranslationPreviewProps = {
  text: string;
  targetLanguage: LearningLanguage;
  cachedTranslation?: string | null;
  onClose: () => void;
  onShowAnalysis: () => void;
};

const heading = "上下文释义";

/** What a sentence means, over the screen that it stands on. Open as long as it is mounted. */
export function MobileSentenceTranslationPreview({
  text,
  targetLanguage,
  cachedTranslation,
  onClose,
  onShowAnalysis,
}: SentenceTranslationPreviewProps) {
  const copy = useZavCopy();
  const kit = useMobileStyles();
  // The overlay gets this ref as its initial focus. The card's tabIndex of -1 lets it take focus
  // from code without becoming a tab stop.
  const card = useRef<View>(null);
  const userId = useUserId();
  // Trimming makes a blank translation count as none: "  " becomes "", so the last argument of the
  // stored read below is true and the meaning comes from the record.
  const known = cachedTranslation?.trim();
  const stored = useStoredSentenceAnalysis(text, targetLanguage, userId, !known);
  // The optional chain stops before trim when there is no record or no structured part, so the
  // meaning is then undefined and the other states are tried in turn: error, loading, none.
  const meaning = known || stored.data?.structured?.translation.trim();
  return (
    <Overlay aria-label={copy(heading)} initialFocus={card} onClose={onClose}>
      <Backdrop label="关闭翻译" onPress={onClose} style={styles.backdrop} />
      <View ref={card} tabIndex={-1} style={[kit.surface, styles.card]}>
        <Text accessibilityRole="header" style={kit.cardTitle}>
          {heading}
        </Text>
        <ScrollView style={styles.body}>
          {meaning ? (
            <Text localize={false} selectable style={styles.meaning}>
              {meaning}
            </Text>
          ) : stored.isError ? (
            <Pill label="上下文释义加载失败，重试" onPress={() => void stored.refetch()} />
          ) : stored.isLoading ? (
            <LoadingSkeleton layout="compact" label={heading} />
          ) : (
            <Text style={kit.subtitle}>暂无上下文释义</Text>
          )}
        </ScrollView>
        <Pill label="查看完整释义" onPress={onShowAnalysis} />
      </View>
    </Overlay>
  );
}

/**
 * Without growth the scroll area is as tall as its text, up to 240; longer meanings scroll, and
 * the pill beneath stays in view.
 */
const styles = StyleSheet.create({
  backdrop: { backgroundColor: stageColors.background, opacity: 0.5 },
  card: { width: "100%", maxWidth: 380 },
  body: { maxHeight: 240, flexGrow: 0 },
  meaning: { fontSize: 17, lineHeight: 26 },
});
