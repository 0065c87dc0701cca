import type { QueryClient } from "@tanstack/react-query";
import { subtitleCueIndexAtTime } from "@/model/cue-index";
import type { SubtitleCue } from "@/model/subtitles";
import { withinLimit } from "@/platform/signals";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { isGone } from "@/server/transport/outcomes";
import { readServerErrorData } from "@/server/transport/server-error";
import { cacheHistoryProgress, patchCachedData } from "./history-progress";
import type { DocumentProgressItem, EpisodeProgressItem, MediaProgressItem } from "./media-progress-item";
import type { MediaProgressQueue, SendProgress } from "./media-progress-queue";
import { cacheDocumentProgress, type ReaderProgressSession, readerDocumentKey } from "./progress-version";

type RequestHeaders = Record<string, string>;
type EpisodeRecord = { subtitleCues: SubtitleCue[]; resumeProgressUpdatedAt?: string | null };
type SavedProgress = { updatedAt?: string | Date; percent?: number } | null | undefined;

/** The server, as far as the queue needs it. Each call is bound to the session in the headers. */
export type ProgressConnection = {
  headers: () => Promise<RequestHeaders>;
  sessionUserId: (headers: RequestHeaders, signal: AbortSignal) => Promise<string | undefined>;
  saveEpisode: (
    item: EpisodeProgressItem,
    headers: RequestHeaders,
    signal: AbortSignal,
  ) => Promise<SavedProgress>;
  saveDocument: (
    item: DocumentProgressItem,
    headers: RequestHeaders,
    signal: AbortSignal,
  ) => Promise<SavedProgress>;
};

type SyncOptions = {
  queue: MediaProgressQueue;
  queryClient: QueryClient;
  connection: ProgressConnection;
  isAuthenticated: () => boolean;
  appState: { isActive: () => boolean; subscribe: (listener: () => void) => () => void };
};

/** With the server version that the player started from. */
type EpisodePosition = [item: EpisodeProgressItem, version: string | null];
type DocumentPosition = [item: DocumentProgressItem, session: ReaderProgressSession];

const isDocumentPosition = (position: EpisodePosition | DocumentPosition): position is DocumentPosition =>
  position[0].kind === "document";

const sendLimitMs = 12_000;
const flushIntervalMs = 10_000;

export const isProgressVersionConflict = (error: unknown) =>
  error instanceof Error &&
  error.message === "Learning progress changed on another device" &&
  readServerErrorData(error).code === "CONFLICT";

/** What a player shows an episode from: the server's record, or that of a copy on this device. */
const episodeRecords = (ownerId: string, episodeId: string) => [
  mobileQueryKeys.playback(episodeId, ownerId),
  mobileQueryKeys.offlineDownload(ownerId, "episode", episodeId),
];

const sessionEnded = () => new Error("Playback or reader session ended");

/** Carries the queue's positions to the server under their owner's session, and keeps the cache in step. */
export class MediaProgressSync {
  private active: { ownerId: string; flush: () => void } | null = null;

  constructor(private readonly options: SyncOptions) {}

  /** Keeps one owner's queue flushed until the returned function is called. */
  start(ownerId: string) {
    const { queue, isAuthenticated, appState } = this.options;
    const stopped = new AbortController();
    const isCurrent = () => this.active === sync && !stopped.signal.aborted && isAuthenticated();
    const send = this.createProgressSender(ownerId, stopped.signal, isCurrent);
    const sync = {
      ownerId,
      flush: () => {
        if (isCurrent()) void queue.flush(ownerId, stopped.signal, send);
      },
    };
    this.active = sync;
    sync.flush();
    const unsubscribe = appState.subscribe(sync.flush);
    const timer = setInterval(() => appState.isActive() && sync.flush(), flushIntervalMs);
    return () => {
      stopped.abort();
      clearInterval(timer);
      unsubscribe();
      if (this.active === sync) this.active = null;
    };
  }

  createProgressSender(ownerId: string, syncSignal: AbortSignal, isCurrent: () => boolean): SendProgress {
    const { connection } = this.options;
    let verifiedCookie: string | undefined;

    return async (item) => {
      if (!isCurrent()) throw sessionEnded();
      const sendWithin = async (signal: AbortSignal) => {
        const headers = await connection.headers();
        if (!headers.cookie || headers.cookie !== verifiedCookie) {
          if ((await connection.sessionUserId(headers, signal)) !== ownerId) {
            throw new Error("Could not verify the owner of pending progress");
          }
          verifiedCookie = headers.cookie;
        }
        if (!isCurrent() || signal.aborted) throw sessionEnded();
        return item.kind === "episode"
          ? await this.sendEpisode(ownerId, item, headers, signal, isCurrent)
          : await this.sendDocument(ownerId, item, headers, signal, isCurrent);
      };
      try {
        return await withinLimit(sendLimitMs, sendWithin, syncSignal);
      } catch (error) {
        // What has been deleted needs no place any more.
        if (isGone(error)) return undefined;
        if (!isProgressVersionConflict(error)) throw error;
        this.discardConflicting(ownerId, item);
        if (isCurrent()) this.refreshConflictingProgress(ownerId, item);
        return undefined;
      }
    };
  }

  private async sendDocument(
    ownerId: string,
    item: DocumentProgressItem,
    headers: RequestHeaders,
    signal: AbortSignal,
    isCurrent: () => boolean,
  ) {
    const saved = await this.options.connection.saveDocument(item, headers, signal);
    if (isCurrent()) cacheDocumentProgress(this.options.queryClient, ownerId, item.documentId, saved);
    return saved?.updatedAt;
  }

  private async sendEpisode(
    ownerId: string,
    item: EpisodeProgressItem,
    headers: RequestHeaders,
    signal: AbortSignal,
    isCurrent: () => boolean,
  ) {
    const { connection, queue, queryClient } = this.options;
    const saved = await connection.saveEpisode(item, headers, signal);
    // A position recorded meanwhile has already put its own percent into the lists.
    const isLatest = (await queue.latest(ownerId, "episode", item.episodeId)) === item;
    if (isCurrent()) {
      if (isLatest) cacheHistoryProgress(queryClient, "episode", item.episodeId, item.progressPercent);
      const queryKey = mobileQueryKeys.playback(item.episodeId, ownerId);
      // A reply under way may have been made before the save, and would bring the old place back.
      const isOvertaken = queryClient.getQueryData(queryKey) && queryClient.isFetching({ queryKey }) > 0;
      const refetchType = isOvertaken ? "active" : "none";
      void queryClient.invalidateQueries({ queryKey, refetchType });
    }
    return saved?.updatedAt;
  }

  private discardConflicting(ownerId: string, item: MediaProgressItem) {
    const { queue } = this.options;
    if (item.kind === "episode") queue.discardConflictingEpisode(ownerId, item);
    else queue.discardConflictingDocument(ownerId, item);
  }

  /** Waits a turn, so that a screen which loads anew no longer finds the refused position in the queue. */
  refreshConflictingProgress(ownerId: string, item: MediaProgressItem) {
    const { queryClient } = this.options;
    const records =
      item.kind === "episode"
        ? episodeRecords(ownerId, item.episodeId)
        : [readerDocumentKey(ownerId, item.documentId)];
    setTimeout(() => {
      for (const queryKey of records) void queryClient.invalidateQueries({ queryKey });
    }, 0);
  }

  /** Takes a position of the player, or of a reader that leaves the saving to the queue. */
  recordMediaProgress(ownerId: string, ...position: EpisodePosition | DocumentPosition) {
    const { queue, isAuthenticated } = this.options;
    if (isDocumentPosition(position))
      return this.flushAfter(ownerId, queue.recordDocument(ownerId, ...position));
    const [item, version] = position;
    if (!queue.canRecordEpisode(ownerId, item.episodeId, version)) return;
    if (this.active?.ownerId === ownerId && isAuthenticated())
      this.cacheEpisodePosition(ownerId, item, version);
    this.flushAfter(ownerId, queue.recordEpisode(ownerId, item, version));
  }

  /**
   * A flush under way is sure to see a position only once it is queued. A failed write is reported and tried again by
   * the queue itself.
   */
  private flushAfter(ownerId: string, recorded: Promise<void>) {
    const flush = () => {
      if (this.active?.ownerId === ownerId) this.active.flush();
    };
    recorded.then(flush, flush);
  }

  private cacheEpisodePosition(
    ownerId: string,
    { episodeId, positionMs, progressPercent }: EpisodeProgressItem,
    version: string | null,
  ) {
    const { queue, queryClient } = this.options;
    cacheHistoryProgress(queryClient, "episode", episodeId, progressPercent);
    /** Until the learner has chosen between the two, the place of another device stands. */
    const isFromElsewhere = (saved: string | null | undefined) =>
      saved && saved > (version ?? "") && !queue.isOwnEpisodeProgress(ownerId, episodeId, saved, undefined);
    // A screen that waits below another episode's goes on from its record.
    for (const queryKey of episodeRecords(ownerId, episodeId)) {
      patchCachedData<EpisodeRecord>(queryClient, queryKey, (playback) => {
        if (isFromElsewhere(playback.resumeProgressUpdatedAt)) return playback;
        const activeCueIndex = Math.max(0, subtitleCueIndexAtTime(playback.subtitleCues, positionMs));
        return { ...playback, resumePositionMs: positionMs, progressPercent, activeCueIndex };
      });
    }
  }

  /** Queues a position that its reader will save itself; false once the session is refused. */
  stageReaderPosition(ownerId: string, item: DocumentProgressItem, session: ReaderProgressSession) {
    if (session.conflicted) return false;
    this.options.queue.recordDocument(ownerId, item, session).catch(() => {});
    return true;
  }

  /** Completes with nothing when the position was replaced or refused; the session's `conflicted` tells which. */
  saveStagedReaderPosition<Saved extends SavedProgress>(
    ownerId: string,
    documentId: string,
    save: () => Promise<Saved>,
    staged: DocumentProgressItem,
    signal?: AbortSignal,
  ) {
    const saveUnlessRefused = async () => {
      try {
        return await save();
      } catch (error) {
        if (!isProgressVersionConflict(error)) throw error;
        this.options.queue.discardConflictingDocument(ownerId, staged);
        this.refreshConflictingProgress(ownerId, staged);
        return undefined;
      }
    };
    return this.options.queue.saveReaderPosition(ownerId, documentId, saveUnlessRefused, staged, signal);
  }
}
