import { useState } from "react";
import { cachedTranslationForLanguage } from "@/model/cached-translation";
import { useSaveContextSentenceMutation, useSaveContextVocabularyMutation } from "@/notebook/saving";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { canSaveSentence, editSelection, type ReaderSelection, selectCue } from "./reader-selection";
import type { MobileReaderCue } from "./records/reader-data";

/** The passage that the learner chose, and the ways to keep it. `translationLanguage` is that of the text's sentences. */
export function useReaderSelection(translationLanguage: string | null) {
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const [selection, setSelection] = useState<ReaderSelection>();
  const [outcome, setOutcome] = useState<string>();
  const word = useSaveContextVocabularyMutation({
    onAnswer: () => setOutcome("已加入生词。"),
    onError: () => setOutcome("加入生词失败，请稍后重试。"),
  });
  const sentence = useSaveContextSentenceMutation({
    onAnswer: () => setOutcome("已保存到句子笔记。"),
    onError: () => setOutcome("保存句子失败，请稍后重试。"),
  });

  const change = (next: ReaderSelection) => {
    setSelection(next);
    setOutcome(undefined);
  };
  const track = { text: selection?.translation ?? null, language: translationLanguage };
  const translation = cachedTranslationForLanguage(track, nativeSubtitleLanguage);
  const languages = { sourceLanguage: targetLanguage, translationLanguage: nativeSubtitleLanguage };

  function saveWord() {
    if (!selection) return;
    setOutcome("正在加入生词...");
    const { source, text } = selection;
    word.mutate({ source, text, ...languages });
  }

  function saveSentence() {
    if (!selection) return;
    if (!canSaveSentence(selection)) return setOutcome("请先从下方选择一个句子。");
    setOutcome("正在保存句子...");
    const { source, text } = selection;
    sentence.mutate({ source, text, translation, ...languages });
  }

  return {
    selection,
    /** The translation at hand, if it is in the learner's language. */
    translation,
    status: outcome ?? selection?.hint,
    savingWord: word.isSaving(),
    savingSentence: sentence.isSaving(),
    select: change,
    selectCue: (cue: MobileReaderCue) => selection && change(selectCue(selection, cue)),
    edit: (text: string) => selection && change(editSelection(selection, text)),
    saveWord,
    saveSentence,
  };
}

export type ReaderSelectionState = ReturnType<typeof useReaderSelection>;
