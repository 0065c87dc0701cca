import { hasMoved } from "@/model/playback-time";
import type { MediaPlayer } from "@/platform/media-player-contract";
import type { EpisodeProgressItem } from "@/progress/media-progress-item";
import type { PlaybackData } from "../records/playback-record";

/** A seek that has not been seen to arrive. */
export type PendingSeek = {
  seconds: number;
  from: number;
  startedAt: number;
  version: string | null;
};

/** The versions of the server's progress that an episode's positions replace; shared with the player's seeks. */
export type PlaybackVersions = {
  current: string | null;
  latest: string | null;
  seek?: PendingSeek;
};

type ActivitySession = {
  add(activity: { listeningSeconds: number }): void;
  flush(): Promise<unknown>;
  stop(): void;
};

export type TrackingServices = {
  startSession: (ownerId: string) => ActivitySession;
  recordMediaProgress: (ownerId: string, item: EpisodeProgressItem, version: string | null) => void;
  /** Whether the server has taken this recorded position. */
  isSaved: (item: EpisodeProgressItem) => boolean;
  appState: { isActive: () => boolean; subscribe: (listener: () => void) => () => void };
};

type Snapshot = { positionMs: number; progressPercent: number; version: string | null };

const markSeconds = 15;
const seekLimitSeconds = 2;

/** Whether the time reported is that of the seek's target, and not a late one from before it. */
function hasLanded({ seconds, from }: PendingSeek, time: number, elapsed: number, rate: number) {
  if (seconds >= from) return time >= seconds - 1;
  return time <= seconds + 1 || (time < from - 1 && time <= seconds + elapsed * rate + 1);
}

/** Turns what the player does into listening time and positions, for as long as one episode is selected. */
export class PlaybackTracking {
  private readonly session: ActivitySession | undefined;
  private readonly subscriptions: (() => void)[];
  private reportedAt: number | undefined;
  private reportedTime: number | undefined;
  private lastMark = -1;
  private lastRecorded: (Snapshot & { item: EpisodeProgressItem }) | undefined;

  constructor(
    private readonly accountId: string | undefined,
    private readonly playback: PlaybackData,
    private readonly player: MediaPlayer,
    private readonly versions: PlaybackVersions,
    private readonly services: TrackingServices,
    /** Whether the player is at a place of the learner's own. Others are not saved. */
    private readonly placeCounts: () => boolean,
  ) {
    this.session = accountId ? services.startSession(accountId) : undefined;
    this.subscriptions = [
      player.on("timeUpdate", () => this.onTime(player.currentTime)),
      player.on("playingChange", () => this.onPlayingChange()),
      services.appState.subscribe(() => this.onAppStateChange()),
    ];
  }

  stop() {
    for (const unsubscribe of this.subscriptions) unsubscribe();
    this.savePlace();
    this.session?.stop();
  }

  savePlace() {
    if (this.placeCounts()) this.record(this.take(this.player.currentTime));
  }

  /** Whether the learner has got to a place that the server does not know. */
  hasUnsavedPlace() {
    return this.lastRecorded !== undefined && !this.services.isSaved(this.lastRecorded.item);
  }

  private onTime(time: number) {
    const now = Date.now();
    const { playing } = this.player;
    if (
      playing &&
      this.reportedAt !== undefined &&
      this.reportedTime !== undefined &&
      time !== this.reportedTime
    ) {
      const seconds = (now - this.reportedAt) / 1000;
      // A longer gap means that the app was suspended, not that somebody listened.
      this.session?.add({ listeningSeconds: Math.min(2, Math.max(0, seconds)) });
    }
    this.reportedAt = now;
    this.reportedTime = time;
    if (!this.placeCounts()) return;
    const snapshot = this.take(time);
    const second = Math.floor(time);
    if (!snapshot || second < 1 || second % markSeconds !== 0 || second === this.lastMark) return;
    this.lastMark = second;
    this.record(snapshot);
  }

  private onPlayingChange() {
    this.reportedAt = undefined;
    if (this.player.playing) return;
    this.flush();
    this.savePlace();
  }

  private onAppStateChange() {
    this.reportedAt = undefined;
    this.flush();
    if (!this.services.appState.isActive()) this.savePlace();
  }

  private flush() {
    // What could not be sent waits in the recorder.
    this.session?.flush().catch(() => {});
  }

  private take(time: number): Snapshot | undefined {
    if (!Number.isFinite(time) || time < 0) return undefined;
    const { player, versions } = this;
    if (versions.seek) {
      const { seek } = versions;
      const elapsed = Math.max(0, (Date.now() - seek.startedAt) / 1000);
      const landed = hasLanded(seek, time, elapsed, player.playbackRate);
      if (!landed && elapsed < seekLimitSeconds) return undefined;
      versions.seek = undefined;
      if (landed) {
        versions.current = seek.version;
        this.lastMark = -1;
      }
    }
    const { duration } = player;
    const isKnown = Number.isFinite(duration) && duration > 0;
    const percent = isKnown ? (time / duration) * 100 : this.playback.progressPercent;
    return {
      positionMs: Math.round(time * 1000),
      version: versions.current,
      // Also what came from the server: the queue keeps whole numbers only.
      progressPercent: Math.min(100, Math.round(percent)),
    };
  }

  private record(snapshot: Snapshot | undefined) {
    const { accountId, lastRecorded } = this;
    const { episodeId } = this.playback;
    if (!snapshot || !accountId || !episodeId) return;
    const { positionMs, progressPercent, version } = snapshot;
    const isKnown =
      lastRecorded?.version === version && !hasMoved(positionMs / 1000, lastRecorded.positionMs / 1000);
    if (isKnown) return;
    const item: EpisodeProgressItem = { kind: "episode", episodeId, positionMs, progressPercent };
    this.lastRecorded = { ...snapshot, item };
    this.services.recordMediaProgress(accountId, item, version);
  }
}
