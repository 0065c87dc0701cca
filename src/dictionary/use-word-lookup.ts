import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningSource } from "@/model/learning-sources";
import type { LearningStatus } from "@/model/learning-status";
import { useSaveLookupWord } from "@/notebook/saving";
import { showAlert } from "@/platform/alerts";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import type { WordLookupInput } from "@/server/data/word-lookup";
import { authClient } from "@/server/session/auth-client";
import { useUserId } from "@/server/session/use-user-id";
import { useIsMounted } from "@/ui/use-is-mounted";
import {
  activeDictionaryOptions,
  generatedContextOptions,
  readLookupOptions,
  savedWordsOptions,
} from "./queries";
import { combineAnswers, hasActiveDictionary, savedStatus } from "./word-lookup-rules";

/** What a tapped word or phrase is, and where it was tapped. */
export type WordLookupSelection = {
  /** As it is displayed. */
  word: string;
  /** The sentence or line that holds it; may be blank. */
  sentence: string;
  /** Offsets of the word in the sentence; the end is that of the first character after it. */
  start?: number;
  end?: number;
  /** The tap in the window. Without one the card stands in the middle. */
  x?: number;
  y?: number;
  /** Empty for a text outside of episodes and documents. */
  source: LearningSource;
  /** A phrase that was found in an episode's subtitles. */
  occurrenceId?: string;
  /** The subtitle line; carried along for the host. */
  subtitleId?: string | number;
};

type LookupView = {
  /** The meaning in context stands alone, until the learner asks for the full meaning. */
  contextFirst: boolean;
  /** The full meaning is on the screen. */
  full: boolean;
};

/**
 * A query tells only of changes in what was read of it. The content of a sheet reads it when the sheet has risen, and
 * would miss a failure that came before.
 */
const notifyOfAllChanges = { notifyOnChangeProps: "all" } as const;

/** Everything the layer knows about a word, and saving it. */
export function useWordLookup(
  { occurrenceId, ...input }: WordLookupInput & Pick<WordLookupSelection, "occurrenceId">,
  { contextFirst, full }: LookupView,
) {
  const userId = useUserId() ?? null;
  const { isPending: sessionPending } = authClient.useSession();

  const saved = useQuery(savedWordsOptions());
  const read = useQuery({ ...readLookupOptions(input), ...notifyOfAllChanges });
  const missing = read.data !== undefined && read.data.id === null;
  const generated = useQuery({
    ...generatedContextOptions(input),
    ...notifyOfAllChanges,
    enabled: missing && input.sentence.trim() !== "",
  });

  const wanted = contextFirst ? full : !read.data?.dictionaryEntryId;
  const asksDictionary =
    wanted &&
    read.data !== undefined &&
    !sessionPending &&
    hasActiveDictionary(input.word, input.source, input.sourceLanguage);
  const dictionary = useQuery({
    ...activeDictionaryOptions(input, userId),
    ...notifyOfAllChanges,
    enabled: asksDictionary,
  });
  const found = asksDictionary ? dictionary.data : undefined;

  const answers = combineAnswers({
    read: read.data,
    generated: generated.data,
    entry: found?.exact ?? found?.lemma?.entry,
  });

  // Asked here: the card is gone while the learner claims credits on another screen.
  const isExplained = useIsExplainedByCredits(generated.error);
  const isDictionaryExplained = useIsExplainedByCredits(dictionary.error);

  const copy = useZavCopy();
  const isOpen = useIsMounted();
  const [chosenStatus, setChosenStatus] = useState<LearningStatus>();
  const save = useSaveLookupWord({
    onAnswer: (word, { learningStatus }) => setChosenStatus(word.learningStatus ?? learningStatus),
    onError() {
      // The card says so itself, unless it has been closed meanwhile.
      if (isOpen()) return;
      const buttons = [{ text: copy("好") }];
      showAlert({ title: copy("保存失败，请重试"), message: input.word, buttons });
    },
  });
  const { shown, dictionaryEntryId } = answers;
  const saveAs = (learningStatus: LearningStatus) =>
    save.mutate({
      learningStatus,
      source: input.source,
      occurrenceId,
      contextDictionaryId: shown?.id,
      dictionaryEntryId,
      sourceSentence: input.sentence,
    });

  return {
    ...answers,
    read,
    generated,
    /** The failure of the meaning in context; beside it that of the dictionary. */
    isExplained,
    isDictionaryExplained,
    /** Stays known when a saved word's meaning is read anew, free of charge; another look at the word costs nothing. */
    creditOperationId: generated.isFetchedAfterMount ? generated.data?.creditOperationId : undefined,
    dictionary: asksDictionary ? dictionary : undefined,
    signedIn: userId !== null,
    status: chosenStatus ?? savedStatus(input.word, saved.data),
    canSave: Boolean(shown?.id || dictionaryEntryId || occurrenceId),
    saving: save.isSaving(),
    saveError: save.error,
    saveAs,
  };
}

export type WordLookupState = ReturnType<typeof useWordLookup>;
