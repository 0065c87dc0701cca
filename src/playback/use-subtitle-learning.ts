import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useEpisodePhrases, vocabularyHighlightsQuery, wordbookHighlightsQuery } from "./queries";
import { buildSubtitleLearningIndex, type SubtitleHighlights } from "./subtitle-learning-index";

const none: never[] = [];
/** Several parts of a screen refresh on the same occasion, and one request serves them all. */
const shared = { cancelRefetch: false };

/** What the learner knows of an episode's words, and which of it is to be marked. */
export function useSubtitleLearning(episodeId: string | undefined) {
  const { settings: stored, known, patch, userId } = useMobileZavSettings();
  const vocabulary = useQuery(vocabularyHighlightsQuery(userId));
  const wordbook = useQuery(wordbookHighlightsQuery(userId));
  const detection = useEpisodePhrases(userId, episodeId);

  const phrases = detection.data?.phrases ?? none;
  // Every line on the screen is marked anew when this changes.
  const index = useMemo(
    () => buildSubtitleLearningIndex(vocabulary.data ?? none, wordbook.data?.words ?? none, phrases),
    [vocabulary.data, wordbook.data, phrases],
  );

  const { refetch: readVocabulary } = vocabulary;
  const { refetch: readWordbook } = wordbook;
  const { refetch: readPhrases } = detection;
  const { refetch: readSettings } = stored;
  const refresh = () =>
    Promise.all([
      readVocabulary(shared),
      readWordbook(shared),
      episodeId !== undefined && readPhrases(shared),
      readSettings(shared),
    ]);
  useStudyRefresh(refresh, userId !== undefined && episodeId !== undefined);

  return {
    index,
    phrases,
    settings: known.subtitleHighlights,
    settingsReady: stored.data !== undefined,
    errors: [vocabulary, wordbook, detection, stored].flatMap(({ error }) => error ?? []),
    refresh,
    patch: {
      isPending: patch.isPending,
      error: patch.error,
      mutate(subtitleHighlights: Partial<SubtitleHighlights>) {
        if (userId) patch.mutate({ userId, patch: { subtitleHighlights } });
      },
    },
  };
}

export type SubtitleLearning = ReturnType<typeof useSubtitleLearning>;
