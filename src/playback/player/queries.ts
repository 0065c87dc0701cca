/*
 * Defines the queries that fill the player: the episode's record from the server or from a
 * downloaded copy, its saved notes and its subtitle cues. Both ways to a record end in
 * atLatestPlace, which lets a position still queued on this device decide where playback resumes.
 * When the server refuses an episode, playbackQuery's cached record becomes null, and
 * markPlaybackUnavailable writes the same null from outside. Subtitles are read by signed URL,
 * with signedEpisodeQuery as the source of a fresh one.
 */
import { type QueryClient, queryOptions } from "@tanstack/react-query";
import { offlineMediaUri, openOfflineMaterial } from "@/library/offline/offline-materials";
import { damagedCopyText } from "@/library/offline/offline-records";
import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { asRecord, asString, type LooseRecord } from "@/model/record-fields";
import { parseSubtitleText } from "@/model/subtitles";
import { throwIfAborted } from "@/platform/signals";
import type { MediaProgressItem } from "@/progress/media-progress-item";
import { pendingMediaProgress } from "@/progress/progress-queue-instance";
import { pendingMatchesProgressVersion } from "@/progress/progress-version";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { downloaded } from "@/server/storage/downloaded";
import { fetchRenewableMedia, mediaReadObjectIdentity } from "@/server/storage/signed-files";
import { isWebPage } from "@/server/storage/web-page";
import { wholeText } from "@/server/storage/whole-text";
import { trpcClient } from "@/server/transport/procedure-client";
import { readServerErrorData } from "@/server/transport/server-error";
import { playbackNotesFrom } from "../records/playback-cues";
import { type PlaybackData, playbackDataFrom } from "../records/playback-record";
import { matchingSubtitleUrl } from "./subtitle-url";

const missingId = "缺少播放内容 ID。";

/** The episode does not exist, or not for this account. */
export class PlaybackUnavailable extends Error {}

export function isPlaybackUnavailable(error: unknown) {
  if (error instanceof PlaybackUnavailable) return true;
  const { code, httpStatus } = readServerErrorData(error);
  // Some errors carry the HTTP status only on the response in their meta. If that is missing too,
  // Number yields NaN, which matches none of the codes, so a plain network failure does not count
  // as unavailable.
  const response = asRecord(asRecord(asRecord(error).meta).response);
  return (
    [401, 403, 404].includes(httpStatus ?? Number(response.status)) ||
    ["UNAUTHORIZED", "FORBIDDEN", "NOT_FOUND"].includes(code ?? "")
  );
}

/** At the learner's place: a position that still waits to be sent counts, unless another device has moved on. */
function atLatestPlace(episode: LooseRecord, pending: MediaProgressItem | undefined) {
  const progress = asRecord(episode.playbackProgress);
  const continuesHere =
    pending?.kind === "episode" &&
    pendingMatchesProgressVersion(pending, progress.updatedAt, progress.progressCheckpoint);
  return playbackDataFrom(episode, continuesHere ? pending : undefined);
}

export async function loadPlaybackData(
  episodeId: string | undefined,
  signal: AbortSignal,
  ownerId: string | undefined,
) {
  if (!episodeId) throw new Error(missingId);
  const readPending = () => (ownerId ? pendingMediaProgress(ownerId, "episode", episodeId) : undefined);
  // The first look at the queue starts along with the request. If the waiting position is sent
  // before the reply is handled, the second look finds nothing, and this earlier one still
  // competes with a reply that may be older than the save.
  const [reply, before] = await Promise.all([
    trpcClient.episodes.get.query({ id: episodeId }, { signal }),
    readPending(),
  ]);
  throwIfAborted(signal);
  const episode = asRecord(reply);
  // A reply without an id is turned into the error that isPlaybackUnavailable recognises, so it is
  // treated like a 404.
  if (!asString(episode.id)) throw new PlaybackUnavailable("播放内容不存在或无权访问。");
  // Until the reply came, the learner may have played on, or the server have taken what waited.
  return atLatestPlace(episode, (await readPending()) ?? before);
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
  // The exact key keeps the cancelling and invalidating to this one record.
  const filter = { queryKey: playbackQuery(episodeId, ownerId).queryKey, exact: true };
  // A reply under way would bring the episode back.
  await queryClient.cancelQueries(filter);
  queryClient.setQueryData(filter.queryKey, null);
  // No request starts now, so the null stays in place, but the entry counts as stale and the next
  // mount asks the server again in spite of mobileStaleTime.
  await queryClient.invalidateQueries({ ...filter, refetchType: "none" });
}

async function loadPlaybackNotes(episodeId: string, signal: AbortSignal) {
  // Both lists are needed: if either request fails, the notes fail as a whole. Of the vocabulary,
  // just the newest fifty words of the episode are asked for.
  const [vocabulary, sentences] = await Promise.all([
    trpcClient.vocabulary.list.query(
      { filters: { episodeId }, limit: 50, page: 1, sort: [{ order: "desc", orderBy: "createdAt" }] },
      { signal },
    ),
    trpcClient.sentences.savedEpisodeIndex.query({ episodeId }, { signal }),
  ]);
  return playbackNotesFrom(vocabulary, sentences);
}

export const playbackNotesQuery = (episodeId: string | undefined, ownerId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.playbackNotes(ownerId, episodeId),
    queryFn: ({ signal }) => loadPlaybackNotes(episodeId ?? "", signal),
    staleTime: mobileStaleTime,
  });

/**
 * Has a key of its own because it caches the raw reply, whose subtitle fields matchingSubtitleUrl
 * reads; playbackQuery's entry holds converted PlaybackData.
 */
const signedEpisodeQuery = (episodeId: string | undefined, ownerId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.playbackSignedEpisode(ownerId, episodeId),
    queryFn: ({ signal }) => {
      if (!episodeId) throw new Error(missingId);
      return trpcClient.episodes.get.query({ id: episodeId, signedMedia: true }, { signal });
    },
    // Both files of an episode run out together, and one fresh record serves them.
    staleTime: 5_000,
  });

/** The cues of one subtitle file. A file that was signed anew keeps its cached cues. */
export const subtitleCuesQuery = (
  ownerId: string | undefined,
  episodeId: string | undefined,
  url: string | undefined,
  language?: string,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.playbackCues(
      ownerId,
      episodeId,
      ...(language ? [language] : []),
      url && mediaReadObjectIdentity(url),
    ),
    queryFn: async ({ signal, client }) => {
      if (!url) throw new Error(missingId);
      // Handed over as a function, so the signed record is fetched only if fetchRenewableMedia
      // asks for a new URL. It rejects when the fresh record no longer has the same file.
      const renewed = async () =>
        matchingSubtitleUrl(url, await client.fetchQuery(signedEpisodeQuery(episodeId, ownerId)));
      return downloaded(async (limited) => {
        const response = await fetchRenewableMedia(url, renewed, limited);
        if (!response.ok) throw new Error(`字幕加载失败：${response.status}`);
        const text = await wholeText(response);
        // A network's sign-in page can arrive with status 200 and so pass the check above; parsed
        // as subtitles, it would be cached as this file's cues.
        if (isWebPage(text, response.headers.get("content-type")))
          throw new Error("A web page came in their place");
        return parseSubtitleText(text);
      }, signal);
    },
    enabled: Boolean(episodeId && url),
    staleTime: mobileStaleTime,
  });

/**
 * Loads the online record and, on a refusal, both clears the cached data and fails. An aborted
 * load writes nothing, so a cancelled request cannot overwrite what has since been put in the
 * cache.
 */
export function playbackQuery(episodeId: string | undefined, ownerId: string | undefined) {
  const queryKey = mobileQueryKeys.playback(episodeId, ownerId);
  return queryOptions({
    queryKey,
    queryFn: async ({ signal, client }): Promise<PlaybackData | null> => {
      try {
        return await loadPlaybackData(episodeId, signal, ownerId);
      } catch (error) {
        // The screen must not go on showing what the account may not play any more.
        if (isPlaybackUnavailable(error) && !signal.aborted) client.setQueryData(queryKey, null);
        // Thrown on even after the null is written, so that observers see the failure as well as
        // the missing record.
        throw error;
      }
    },
    // Another device may have played on.
    staleTime: mobileStaleTime,
    refetchOnMount: true,
    refetchOnWindowFocus: "always",
  });
}

async function openDownloadedEpisode(episodeId: string, ownerId: string): Promise<PlaybackData | null> {
  const material = await openOfflineMaterial(ownerId, "episode", episodeId);
  // No copy on this device is an ordinary answer and gives null; a copy whose media file is
  // missing is an error.
  if (!material) return null;
  const mediaUrl = await offlineMediaUri(ownerId, episodeId, material.mediaName);
  if (!mediaUrl) throw new Error(damagedCopyText);
  const { episode, ...shown } = material.playback;
  // The queued position is compared with the progress stored in the copy, not with the server's
  // present one, since nothing here asks the server.
  const playback = atLatestPlace(episode, await pendingMediaProgress(ownerId, "episode", episodeId));
  // Keeps the index from going below 0 when no cue is found at the resume position.
  const activeCueIndex = Math.max(0, subtitleCueIndexAtTime(shown.subtitleCues, playback.resumePositionMs));
  // The order matters: the copy's own fields replace those derived from the episode, and the local
  // media address and the empty cover replace both.
  return { ...playback, ...shown, activeCueIndex, mediaUrl, coverUrl: null };
}

/** Read anew at each opening: the learner's place moves on behind the cache's back. */
export const downloadedPlaybackQuery = (episodeId: string | undefined, ownerId: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.offlineDownload(ownerId, "episode", episodeId),
    // Without an id or an owner the answer is null, because a query function may not resolve to
    // undefined.
    queryFn: () => (episodeId && ownerId ? openDownloadedEpisode(episodeId, ownerId) : null),
    gcTime: 0,
    retry: false,
  });
