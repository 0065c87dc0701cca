import { useEffect, useState } from "react";
import type { LearningLanguage } from "@/model/learning-languages";
import type { LearningSource } from "@/model/learning-sources";
import { useDeleteNoteMutation } from "@/server/data/notebook";
import { useSaveContextSentenceMutation, useSaveContextVocabularyMutation } from "@/server/data/saving";
import { cachedTranslationForLanguage } from "./cached-translation";
import { cuePlace } from "./cue-place";
import type { PlaybackData } from "./player/playback-data";
import { hasSucceeded, type SentenceStatus } from "./sentence-status";

const successShown = 3000;

export type ChosenSentence = {
  text: string;
  source: LearningSource;
  /** The subtitle track's translation, if it is in the learner's language. */
  translation: string | null;
};

type SentenceActions = {
  data: PlaybackData | undefined;
  sourceLanguage: string;
  translationLanguage: LearningLanguage;
  /** The cue that an action was taken on becomes the active one. */
  activate: (index: number) => void;
};

/** Saving, unsaving and translating a line, with one status line for how it went. */
export function useSentenceActions({ data, sourceLanguage, translationLanguage, activate }: SentenceActions) {
  const [chosen, setChosen] = useState<ChosenSentence>();
  const [previewOpen, setPreviewOpen] = useState(false);
  const [status, setStatus] = useState<SentenceStatus>("idle");
  const sentence = useSaveContextSentenceMutation();
  const word = useSaveContextVocabularyMutation();
  const deletion = useDeleteNoteMutation();

  useEffect(() => {
    // Only what succeeded fades by itself; a failure stays until the learner acts.
    if (!hasSucceeded(status)) return;
    const timer = setTimeout(() => setStatus("idle"), successShown);
    return () => clearTimeout(timer);
  }, [status]);

  function choose(index: number) {
    const cue = data?.subtitleCues[index];
    if (!data || !cue) return null;
    const track = { text: cue.translation, language: data.translationLanguage };
    const choice: ChosenSentence = {
      text: cue.text,
      source: { episodeId: data.episodeId, episodeName: data.title, ...cuePlace(cue) },
      translation: cachedTranslationForLanguage(track, translationLanguage),
    };
    activate(index);
    setChosen(choice);
    setStatus("idle");
    return { cue, choice };
  }

  function saveSentence({ text, source, translation }: ChosenSentence) {
    if (sentence.isPending) return;
    setStatus("savingSentence");
    sentence.mutate(
      { source, sourceLanguage, text, translation, translationLanguage },
      {
        onSuccess: () => setStatus("sentenceSaved"),
        onError: () => setStatus("sentenceNotSaved"),
      },
    );
  }

  function addWord({ text, source }: ChosenSentence) {
    if (word.isPending) return;
    setStatus("addingWord");
    word.mutate(
      { source, sourceLanguage, text, translationLanguage },
      {
        onSuccess: () => setStatus("wordAdded"),
        onError: () => setStatus("wordNotAdded"),
      },
    );
  }

  function toggleSaved(index: number) {
    const chosenCue = choose(index);
    if (!chosenCue) return;
    const { savedSentenceId } = chosenCue.cue;
    if (!savedSentenceId) return saveSentence(chosenCue.choice);
    if (deletion.isPending) return;
    deletion.mutate(
      { id: savedSentenceId, itemType: "sentence" },
      {
        onSuccess: () => setStatus("sentenceRemoved"),
        onError: () => setStatus("sentenceNotRemoved"),
      },
    );
  }

  return {
    chosen,
    status,
    previewOpen,
    savingSentence: sentence.isPending,
    addingWord: word.isPending,
    toggleSaved,
    saveSentence,
    addWord,
    translate: (index: number) => setPreviewOpen(choose(index) !== null),
    closePreview: () => setPreviewOpen(false),
  };
}

export type SentenceActionsState = ReturnType<typeof useSentenceActions>;
