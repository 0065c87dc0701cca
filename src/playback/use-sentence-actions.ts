/*
 * Handles what the learner does with a subtitle line and turns the outcome into one status value.
 * Choosing a cue comes first: it copies text, source and translation, makes the cue active and
 * resets the status. The save and delete mutations then report back through shared event handlers,
 * which change the cached playback notes before they show success. Success fades after a while,
 * but a failure is kept over later successes until a new action or failure replaces it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { cachedTranslationForLanguage } from "@/model/cached-translation";
import type { LearningLanguage } from "@/model/learning-languages";
import type { LearningSource } from "@/model/learning-sources";
import { asRecord } from "@/model/record-fields";
import { useDeleteNoteMutation } from "@/notebook/notes";
import {
  type SaveEvents,
  useSaveContextSentenceMutation,
  useSaveContextVocabularyMutation,
} from "@/notebook/saving";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { cuePlace } from "./cue-place";
import type { PlaybackData } from "./player/playback-data";
import { playbackNotesQuery } from "./player/queries";
import { markSentence, type PlaybackNotes, unmarkSentence } from "./records/playback-cues";
import { hasFailed, hasSucceeded, type SentenceStatus } from "./sentence-status";

const successShown = 3000;

/**
 * A copy taken when the line is chosen, so a save keeps its text and place even if the cues
 * change.
 */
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
  const queryClient = useQueryClient();
  const ownerId = useContentOwnerId();

  /** Another line may have failed meanwhile, and that has to be read. */
  const succeed = (next: SentenceStatus) => setStatus((shown) => (hasFailed(shown) ? shown : next));
  // Changes the notes in the cache without a request. The key has to match the playback notes
  // query in both episode and owner, and a change that returns undefined leaves the cache as it
  // is.
  const changeNotes = (
    episodeId: string | null | undefined,
    change: (notes?: PlaybackNotes) => PlaybackNotes | undefined,
  ) => queryClient.setQueryData(playbackNotesQuery(episodeId ?? undefined, ownerId).queryKey, change);

  const eventsOf = <Input>(
    nameOf: (input: Input) => string,
    done: SentenceStatus,
    failed: SentenceStatus,
    showAnswer?: SaveEvents<Input>["onAnswer"],
  ): SaveEvents<Input> => ({
    nameOf,
    onAnswer: (answer, input) => {
      showAnswer?.(answer, input);
      succeed(done);
    },
    // Sets the status directly, unlike a success, so the newest failure replaces whatever is
    // shown.
    onError: () => setStatus(failed),
  });
  // The episode is taken from the request, since another may be open by the time the answer
  // arrives.
  const sentence = useSaveContextSentenceMutation(
    eventsOf(
      ({ text }) => text,
      "sentenceSaved",
      "sentenceNotSaved",
      (saved, input) =>
        changeNotes(input.source?.episodeId, (notes) =>
          markSentence(notes, { id: asRecord(saved).id, text: input.text }),
        ),
    ),
  );
  const word = useSaveContextVocabularyMutation(eventsOf(({ text }) => text, "wordAdded", "wordNotAdded"));
  const deletion = useDeleteNoteMutation(
    eventsOf(
      ({ id }) => id,
      "sentenceRemoved",
      "sentenceNotRemoved",
      (_, { id }) => changeNotes(data?.episodeId, (notes) => unmarkSentence(notes, id)),
    ),
  );

  useEffect(() => {
    // Only what succeeded fades by itself; a failure stays until the learner acts.
    if (!hasSucceeded(status)) return;
    const timer = setTimeout(() => setStatus("idle"), successShown);
    // A status set within the three seconds cancels the timer, which would otherwise wipe out the
    // newer one.
    return () => clearTimeout(timer);
  }, [status]);

  // Returns null and changes nothing while there is no data or no cue at this index.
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
    setStatus("savingSentence");
    sentence.mutate({ source, sourceLanguage, text, translation, translationLanguage });
  }

  function addWord({ text, source }: ChosenSentence) {
    setStatus("addingWord");
    word.mutate({ source, sourceLanguage, text, translationLanguage });
  }

  // The id on the cue decides between saving and deleting. A deletion shows no progress: the
  // status stays idle until the answer.
  function toggleSaved(index: number) {
    const chosenCue = choose(index);
    if (!chosenCue) return;
    const { savedSentenceId } = chosenCue.cue;
    if (!savedSentenceId) return saveSentence(chosenCue.choice);
    deletion.mutate({ id: savedSentenceId, itemType: "sentence" });
  }

  // The two busy flags concern the chosen text only, so a save of another line can still be
  // running when they are false.
  return {
    chosen,
    choose,
    status,
    previewOpen,
    savingSentence: chosen !== undefined && sentence.isSaving(chosen.text),
    addingWord: chosen !== undefined && word.isSaving(chosen.text),
    toggleSaved,
    saveSentence,
    addWord,
    // Opens the preview only for a cue that was found; an index without one closes it.
    translate: (index: number) => setPreviewOpen(choose(index) !== null),
    closePreview: () => setPreviewOpen(false),
  };
}

export type SentenceActionsState = ReturnType<typeof useSentenceActions>;
