/*
 * Holds the passage chosen in the reader, saves it as a word or as a sentence, and keeps one
 * message about the last save. Choosing a passage, picking a sentence and editing the text all
 * pass through one setter that clears this message. Both saves share the same handlers, which
 * compare the answered text with the passage now chosen before they touch the message.
 */
import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { cachedTranslationForLanguage } from "@/model/cached-translation";
import {
  type SaveEvents,
  useSaveContextSentenceMutation,
  useSaveContextVocabularyMutation,
} from "@/notebook/saving";
import { showAlert } from "@/platform/alerts";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { canSaveSentence, editSelection, type ReaderSelection, selectCue } from "./reader-selection";
import type { MobileReaderCue } from "./records/reader-data";

/**
 * The passage that the learner chose, and the ways to keep it. `translationLanguage` is that of the text's sentences,
 * `isOpen` tells whether the passage's sheet is.
 */
export function useReaderSelection(translationLanguage: string | null, isOpen: boolean) {
  const copy = useZavCopy();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const [selection, setSelection] = useState<ReaderSelection>();
  const [outcome, setOutcome] = useState<string>();
  // An answer is measured against the passage and the sheet as they are when it comes, not as they
  // were when the save began. Passages are compared by their text alone.
  const { isInView } = useStableFunctions({
    isInView: (text: string) => isOpen && text === selection?.text,
  });
  // The learner may be at the next sentence before a save is answered.
  const eventsOf = (saved: string, failed: string): SaveEvents<{ text: string }> => ({
    nameOf: ({ text }) => text,
    // A success that comes too late for its passage is dropped in silence.
    onAnswer(_, { text }) {
      if (isInView(text)) setOutcome(saved);
    },
    // A failure is never dropped: once the passage is out of view, an alert names the text that
    // was not saved.
    onError(_, { text }) {
      if (isInView(text)) setOutcome(failed);
      else showAlert({ title: copy(failed), message: text, buttons: [{ text: copy("好") }] });
    },
  });
  const word = useSaveContextVocabularyMutation(eventsOf("已加入生词。", "加入生词失败，请稍后重试。"));
  const sentence = useSaveContextSentenceMutation(
    eventsOf("已保存到句子笔记。", "保存句子失败，请稍后重试。"),
  );

  // The old message goes with the old passage, or "saved" would stand beside a text that was not.
  const change = (next: ReaderSelection) => {
    setSelection(next);
    setOutcome(undefined);
  };
  const track = { text: selection?.translation ?? null, language: translationLanguage };
  const translation = cachedTranslationForLanguage(track, nativeSubtitleLanguage);
  // The names turn round here: the language being learned is the source of the passage, and the
  // learner's subtitle language is the one it is translated into.
  const languages = { sourceLanguage: targetLanguage, translationLanguage: nativeSubtitleLanguage };

  function saveWord() {
    if (!selection) return;
    setOutcome("正在加入生词...");
    const { source, text } = selection;
    word.mutate({ source, text, ...languages });
  }

  function saveSentence() {
    if (!selection) return;
    // Nothing is sent in this case; the message only asks for a sentence to be chosen. Saving a
    // word has no such condition.
    if (!canSaveSentence(selection)) return setOutcome("请先从下方选择一个句子。");
    setOutcome("正在保存句子...");
    const { source, text } = selection;
    sentence.mutate({ source, text, translation, ...languages });
  }

  return {
    selection,
    /** The translation at hand, if it is in the learner's language. */
    translation,
    /** What became of the last save. */
    outcome,
    savingWord: word.isSaving(selection?.text),
    savingSentence: sentence.isSaving(selection?.text),
    select: change,
    // Without a selection there is nothing to change, so picking a sentence or editing does
    // nothing.
    selectCue: (cue: MobileReaderCue) => selection && change(selectCue(selection, cue)),
    edit: (text: string) => selection && change(editSelection(selection, text)),
    saveWord,
    saveSentence,
  };
}

export type ReaderSelectionState = ReturnType<typeof useReaderSelection>;
