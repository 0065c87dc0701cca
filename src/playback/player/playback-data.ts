import { type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { openOfflineMaterial } from "@/library/offline/offline-materials";
import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { asRecord, asString } from "@/model/record-fields";
import { parseSubtitleText } from "@/model/subtitles";
import { mobileStaleTime } from "@/server/cache/query-keys";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { throwIfAborted } from "@/server/transport/abort";
import { trpcClient } from "@/server/transport/procedure-client";
import { readServerErrorData } from "@/server/transport/server-error";
import { pendingMediaProgress } from "../progress/progress-queue-instance";
import { pendingMatchesProgressVersion } from "../progress/progress-version";
import { mapMobileEpisodeHighlights } from "../records/episode-highlights";
import { mergePlaybackCues, playbackNotesFrom } from "../records/playback-cues";
import { type PlaybackCue, type PlaybackData, playbackDataFrom } from "../records/playback-record";
import { subtitleSources } from "../records/subtitle-sources";
import { fetchRenewableMedia, matchingSubtitleUrl, mediaReadObjectIdentity } from "./media-urls";

export type { PlaybackCue, PlaybackData };

const missingId = "缺少播放内容 ID。";
const noCues: never[] = [];

const playbackKey = (episodeId: string | undefined, ownerId: string | undefined) => [
  "mobile",
  "playback",
  episodeId ?? "missing",
  ownerId ?? "anonymous",
];

/** The episode does not exist, or not for this account. */
export class PlaybackUnavailable extends Error {}

export function isPlaybackUnavailable(error: unknown) {
  if (error instanceof PlaybackUnavailable) return true;
  const { code, httpStatus } = readServerErrorData(error);
  const response = asRecord(asRecord(asRecord(error).meta).response);
  return (
    [401, 403, 404].includes(httpStatus ?? Number(response.status)) ||
    ["UNAUTHORIZED", "FORBIDDEN", "NOT_FOUND"].includes(code ?? "")
  );
}

export async function loadPlaybackData(
  episodeId: string | undefined,
  signal: AbortSignal,
  ownerId: string | undefined,
) {
  if (!episodeId) throw new Error(missingId);
  const [reply, pending] = await Promise.all([
    trpcClient.episodes.get.query({ id: episodeId }, { signal }),
    ownerId ? pendingMediaProgress(ownerId, "episode", episodeId) : undefined,
  ]);
  throwIfAborted(signal);
  const episode = asRecord(reply);
  if (!asString(episode.id)) throw new PlaybackUnavailable("播放内容不存在或无权访问。");
  const progress = asRecord(episode.playbackProgress);
  const continuesHere =
    pending?.kind === "episode" &&
    pendingMatchesProgressVersion(pending, progress.updatedAt, progress.progressCheckpoint);
  return playbackDataFrom(episode, continuesHere ? pending : undefined);
}

/** Whether the account cannot play the episode any more; an unanswered question is no yes. */
export async function isPlaybackEpisodeUnavailable(episodeId: string, signal: AbortSignal) {
  try {
    return !asString(asRecord(await trpcClient.episodes.get.query({ id: episodeId }, { signal })).id);
  } catch (error) {
    return isPlaybackUnavailable(error);
  }
}

export async function markPlaybackUnavailable(queryClient: QueryClient, episodeId: string, ownerId: string) {
  const filter = { queryKey: playbackKey(episodeId, ownerId), exact: true };
  // A reply under way would bring the episode back.
  await queryClient.cancelQueries(filter);
  queryClient.setQueryData(filter.queryKey, null);
  await queryClient.invalidateQueries({ ...filter, refetchType: "none" });
}

async function loadPlaybackNotes(episodeId: string, signal: AbortSignal) {
  const [vocabulary, sentences] = await Promise.all([
    trpcClient.vocabulary.list.query(
      { filters: { episodeId }, limit: 50, page: 1, sort: [{ order: "desc", orderBy: "createdAt" }] },
      { signal },
    ),
    trpcClient.sentences.savedEpisodeIndex.query({ episodeId }, { signal }),
  ]);
  return playbackNotesFrom(vocabulary, sentences);
}

/** The cues of one subtitle file. A file that was signed anew keeps its cached cues. */
function useSubtitleCues(
  ownerId: string | undefined,
  episodeId: string | undefined,
  url: string | undefined,
  language?: string,
) {
  const queryClient = useQueryClient();
  const signedAgain = () =>
    queryClient.fetchQuery({
      queryKey: ["mobile", "playback-signed-episode", ownerId, episodeId],
      queryFn: ({ signal }) => {
        if (!episodeId) throw new Error(missingId);
        return trpcClient.episodes.get.query({ id: episodeId, signedMedia: true }, { signal });
      },
      // Both files of an episode run out together, and one fresh record serves them.
      staleTime: 5_000,
    });
  return useQuery({
    queryKey: [
      "mobile",
      "playback-cues",
      ownerId,
      episodeId,
      ...(language ? [language] : []),
      url && mediaReadObjectIdentity(url),
    ],
    queryFn: async ({ signal }) => {
      if (!url) throw new Error(missingId);
      const renewed = async () => matchingSubtitleUrl(url, await signedAgain());
      const response = await fetchRenewableMedia(url, renewed, signal);
      if (!response.ok) throw new Error(`字幕加载失败：${response.status}`);
      return parseSubtitleText(await response.text());
    },
    enabled: Boolean(episodeId && url),
    staleTime: mobileStaleTime,
  });
}

function useOnlinePlayback(episodeId: string | undefined, ownerId: string | undefined, enabled: boolean) {
  const queryClient = useQueryClient();
  const queryKey = playbackKey(episodeId, ownerId);
  return useQuery({
    queryKey,
    queryFn: async ({ signal }): Promise<PlaybackData | null> => {
      try {
        return await loadPlaybackData(episodeId, signal, ownerId);
      } catch (error) {
        // The screen must not go on showing what the account may not play any more.
        if (isPlaybackUnavailable(error) && !signal.aborted) queryClient.setQueryData(queryKey, null);
        throw error;
      }
    },
    enabled: enabled && Boolean(episodeId && ownerId),
    staleTime: mobileStaleTime,
    refetchOnMount: true,
  });
}

/** All that the playback screen shows of an episode, and what the player needs to play it. */
export function useMobilePlaybackQuery(
  episodeId: string | undefined,
  translationLanguage?: string,
  offline = false,
) {
  const ownerId = useContentOwnerId();
  const online = useOnlinePlayback(episodeId, ownerId, !offline);
  const downloaded = useQuery({
    queryKey: ["mobile", "offline-downloads", ownerId, "episode", episodeId],
    queryFn: () => openOfflineMaterial(ownerId, "episode", episodeId),
    enabled: offline && Boolean(ownerId && episodeId),
    retry: false,
  });
  const base = offline ? null : (online.data ?? null);
  const files = base ? subtitleSources(base.episode, translationLanguage) : null;
  const source = useSubtitleCues(ownerId, base?.episodeId ?? undefined, files?.source);
  const translation = useSubtitleCues(
    ownerId,
    base?.episodeId ?? undefined,
    files?.translation,
    files?.translationLanguage,
  );
  const notes = useQuery({
    queryKey: ["mobile", "playback-notes", ownerId, episodeId],
    queryFn: ({ signal }) => loadPlaybackNotes(episodeId ?? "", signal),
    enabled: base !== null,
    staleTime: mobileStaleTime,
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
    return {
      ...base,
      subtitleCues: cues,
      activeCueIndex: Math.max(0, subtitleCueIndexAtTime(cues, base.resumePositionMs)),
      highlights: mapMobileEpisodeHighlights(base.episode.highlights, assetLanguage),
      translationLanguage: translationCues.length > 0 ? language : null,
      translationLoadFailed: translationFailed,
    };
  }, [base, cues, translationCues, translationFailed, translationLanguage]);

  const query = offline ? downloaded : online;
  return {
    isPending: query.isPending,
    refetch: query.refetch,
    data: offline ? (downloaded.data ?? undefined) : merged,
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
