/*
 * Gathers an episode from several queries into the one result that the playback screen reads.
 * Online, the episode's record comes first, and its subtitle files decide which cue lists are
 * asked for; lines, translation and notes are then merged as they arrive. Offline, a downloaded
 * copy takes the record's place and only the notes are laid over it. Subtitles and notes report
 * their own loading and failure, so that the episode can show before they are there.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { mapMobileEpisodeHighlights } from "../records/episode-highlights";
import { markCues, mergePlaybackCues } from "../records/playback-cues";
import type { PlaybackCue, PlaybackData } from "../records/playback-record";
import { subtitleSources } from "../records/subtitle-sources";
import {
  downloadedPlaybackQuery,
  isPlaybackUnavailable,
  playbackNotesQuery,
  playbackQuery,
  subtitleCuesQuery,
} from "./queries";

export type { PlaybackCue, PlaybackData };

/**
 * One shared list: a new `[]` on every render would count as a change in the memos below and hand
 * the player new cues each time.
 */
const noCues: never[] = [];

/** All that the playback screen shows of an episode, and what the player needs to play it. */
export function useMobilePlaybackQuery(
  episodeId: string | undefined,
  translationLanguage?: string,
  offline = false,
) {
  const ownerId = useContentOwnerId();
  const known = Boolean(episodeId && ownerId);
  // Hooks must run in the same order on every render, so both queries are called and `enabled`
  // picks one. Without an episode or an owner neither runs, and the result stays pending.
  const online = useQuery({ ...playbackQuery(episodeId, ownerId), enabled: !offline && known });
  const downloaded = useQuery({ ...downloadedPlaybackQuery(episodeId, ownerId), enabled: offline && known });
  const base = offline ? null : (online.data ?? null);
  const files = base ? subtitleSources(base.episode, translationLanguage) : null;
  const loadedId = base?.episodeId ?? undefined;
  const source = useQuery(subtitleCuesQuery(ownerId, loadedId, files?.source));
  const translation = useQuery(
    subtitleCuesQuery(ownerId, loadedId, files?.translation, files?.translationLanguage),
  );
  const copy = offline ? (downloaded.data ?? undefined) : undefined;
  const notes = useQuery({
    ...playbackNotesQuery(episodeId, ownerId),
    enabled: base !== null || copy !== undefined,
  });

  const translationCues = (files?.translation && translation.data) || noCues;
  const translationFailed = Boolean(files?.translation) && translation.isError;
  // The player takes new cues whenever the list is another one, so an unchanged list must stay the same.
  const cues = useMemo(
    () => mergePlaybackCues(source.data ?? noCues, translationCues, notes.data),
    [source.data, translationCues, notes.data],
  );
  const merged = useMemo((): PlaybackData | undefined => {
    if (!base) return undefined;
    const { assetLanguage, translationLanguage: language } = subtitleSources(
      base.episode,
      translationLanguage,
    );
    // A negative index becomes 0, so with an empty list it points at no cue. The language is null
    // unless translated lines are there, also when one was asked for and failed.
    return {
      ...base,
      subtitleCues: cues,
      activeCueIndex: Math.max(0, subtitleCueIndexAtTime(cues, base.resumePositionMs)),
      highlights: mapMobileEpisodeHighlights(base.episode.highlights, assetLanguage),
      translationLanguage: translationCues.length > 0 ? language : null,
      translationLoadFailed: translationFailed,
    };
  }, [base, cues, translationCues, translationFailed, translationLanguage]);

  // What was saved since the download counts, too. Without a network the copy keeps the marks that it came with.
  const markedCopy = useMemo(
    () => copy && notes.data && { ...copy, subtitleCues: markCues(copy.subtitleCues, notes.data) },
    [copy, notes.data],
  );

  const query = offline ? downloaded : online;
  // Online, null data means that there is no such episode, while undefined is still loading or an
  // error. Offline, it takes a finished fetch that brought nothing.
  return {
    isPending: query.isPending,
    error: query.error,
    isFetching: query.isFetching,
    isRefetchError: query.isRefetchError,
    refetch: query.refetch,
    data: offline ? (markedCopy ?? copy) : merged,
    unavailable: offline
      ? downloaded.isFetched && !downloaded.data
      : online.data === null || isPlaybackUnavailable(online.error),
    /** A translation is on its way. */
    isPlaceholderData: Boolean(files?.translation) && translation.isPending,
    sourceLoading: Boolean(files?.source) && source.isPending,
    sourceFailed: Boolean(files?.source) && source.isError,
    notesFailed: base !== null && notes.isError,
    retrySource: () => void source.refetch(),
    retryTranslation: () => void translation.refetch(),
    retryNotes: () => void notes.refetch(),
  };
}
