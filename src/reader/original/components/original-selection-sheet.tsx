import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { MobileSentenceAnalysis } from "@/dictionary/sentence-analysis";
import { firstWordCandidate } from "@/model/stored-text";
import { useSaveContextSentenceMutation, useSaveContextVocabularyMutation } from "@/notebook/saving";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { failureText } from "@/server/transport/failure-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { ZavPill } from "@/ui/zav-pill";
import { CopySelection } from "../../components/copy-selection";
import type { OriginalReaderSelection } from "../reading-session";

type OriginalSelectionSheetProps = {
  documentId: string;
  selection: OriginalReaderSelection;
  onLookUp: () => void;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
  onClose: () => void;
};

/** What can be made of a passage that was chosen in the book. */
export function OriginalSelectionSheet({
  documentId,
  selection,
  onLookUp,
  onAsk,
  onClose,
}: OriginalSelectionSheetProps) {
  const kit = useMobileStyles();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const [status, setStatus] = useState<string>();
  const { text, locator } = selection;
  const eventsOf = (saved: string) => ({
    onAnswer: () => setStatus(saved),
    onError: (error: Error) => setStatus(failureText(error, "保存失败，请重试。")),
  });
  const word = useSaveContextVocabularyMutation(eventsOf("已加入词汇笔记。"));
  const sentence = useSaveContextSentenceMutation(eventsOf("已保存到句子笔记。"));
  const isSaving = word.isSaving() || sentence.isSaving();
  const note = {
    text,
    source: { documentId, ebookLocator: locator },
    sourceLanguage: targetLanguage,
    translationLanguage: nativeSubtitleLanguage,
  };

  function saveWord() {
    if (!firstWordCandidate(text)) return setStatus("选中的文字里没有英文单词。");
    word.mutate(note);
  }

  return (
    <MaterialSheet title="选中文字" scrollable share="78%" onClose={onClose}>
      {(dismiss) => (
        <BottomSheetScrollView contentContainerStyle={styles.content}>
          <Text localize={false} selectable style={styles.text}>
            {text}
          </Text>
          <SideBySide>
            <Pill active label="查词" onPress={() => dismiss(onLookUp)} />
            <Pill label={word.isSaving() ? "保存中" : "加入词汇"} disabled={isSaving} onPress={saveWord} />
            <Pill
              label={sentence.isSaving() ? "保存中" : "保存句子"}
              disabled={isSaving}
              onPress={() => sentence.mutate({ ...note, translation: null })}
            />
            {onAsk && <ZavPill onPress={() => dismiss(onAsk)} />}
            <CopySelection text={text} onCopied={dismiss} />
          </SideBySide>
          {status && (
            <Text accessibilityLiveRegion="polite" style={kit.meta}>
              {status}
            </Text>
          )}
          <MobileSentenceAnalysis text={text} targetLanguage={nativeSubtitleLanguage} />
        </BottomSheetScrollView>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingHorizontal: 20, paddingBottom: 20 },
  text: { fontSize: 17, lineHeight: 26 },
});
