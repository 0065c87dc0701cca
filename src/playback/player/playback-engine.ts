import { subtitleCueIndexAtTime } from "@/model/cue-index";
import type { SubtitleCue } from "@/model/subtitles";
import { createListeners } from "@/platform/listeners";
import type { MediaPlayer } from "@/platform/media-player-contract";
import type { PlaybackData } from "../records/playback-record";
import { type MediaAccess, MediaRenewal } from "./media-renewal";
import { mediaReadUrlExpiry } from "./media-urls";
import { PlaybackTracking, type PlaybackVersions, type TrackingServices } from "./playback-tracking";

type LoopRange = { startMs: number; endMs: number };

type PlaybackSelection = { data: PlaybackData; ownerId: string | undefined; progress: PlaybackVersions };

export type PlaybackState = {
  selection: PlaybackSelection | null;
  playbackRate: number;
  loop: LoopRange | null;
};

export type PlaybackServices = TrackingServices & {
  access: MediaAccess;
  markUnavailable: (episodeId: string, ownerId: string) => void;
};

const slowest = 0.3;
const fastest = 2;

const loopRange = (cue: SubtitleCue | undefined): LoopRange | null =>
  cue && cue.startMs !== null && cue.endMs !== null ? { startMs: cue.startMs, endMs: cue.endMs } : null;

/** What plays, for whom, how fast and in which loop. It goes on while screens come and go. */
export class PlaybackEngine {
  private state: PlaybackState = { selection: null, playbackRate: 1, loop: null };
  private readonly listeners = createListeners();
  private readonly unsubscribe: () => void;
  private tracking: PlaybackTracking | undefined;
  private renewal: MediaRenewal | undefined;

  constructor(
    readonly player: MediaPlayer,
    private ownerId: string | undefined,
    private readonly services: PlaybackServices,
  ) {
    this.unsubscribe = player.on("timeUpdate", () => this.keepLoop());
  }

  readonly getState = () => this.state;

  readonly subscribe = this.listeners.subscribe;

  private change(change: Partial<PlaybackState>) {
    this.state = { ...this.state, ...change };
    this.listeners.notify();
  }

  private visibleSelection() {
    const { selection } = this.state;
    return selection?.ownerId === this.ownerId ? selection : null;
  }

  setOwner(ownerId: string | undefined) {
    if (ownerId === this.ownerId) return;
    this.end();
    this.ownerId = ownerId;
  }

  /** Forgets the selection. Its last position is recorded under the owner whom it was played for. */
  private end() {
    this.stopFollowing();
    if (!this.state.selection) return;
    this.player.pause();
    this.player.replace(null).catch(() => {});
    this.change({ selection: null });
  }

  private stopFollowing() {
    this.tracking?.stop();
    this.renewal?.stop();
    this.tracking = undefined;
    this.renewal = undefined;
  }

  readonly selectPlayback = (data: PlaybackData) => {
    const selection = this.visibleSelection();
    const selected = selection?.data;
    if (!selection || selected?.episodeId !== data.episodeId || !selected.mediaUrl) return this.start(data);
    selection.progress.latest = data.resumeProgressUpdatedAt;
    if (data.mediaUrl) this.renewal?.offer(data.mediaUrl);
    if (data.subtitleCues !== selected.subtitleCues) {
      this.change({ selection: { ...selection, data: { ...selected, subtitleCues: data.subtitleCues } } });
    }
  };

  private start(data: PlaybackData) {
    const { player, services, ownerId } = this;
    // Before the player moves: its last position belongs to the old episode.
    this.stopFollowing();
    player.pause();
    const version = data.resumeProgressUpdatedAt;
    const progress: PlaybackVersions = { current: version, latest: version };
    const replace = (url: string | null) =>
      player.replace(url ? { url, title: data.title, artist: data.creator, artwork: data.coverUrl } : null);
    // A source that cannot be loaded shows in the player's status, and the renewal sees to it.
    replace(data.mediaUrl).catch(() => {});
    player.currentTime = data.resumePositionMs / 1000;
    player.playbackRate = 1;

    const { episodeId, mediaUrl } = data;
    if (episodeId) this.tracking = new PlaybackTracking(ownerId, data, player, progress, services);
    if (episodeId && mediaUrl && ownerId && mediaReadUrlExpiry(mediaUrl) !== null) {
      this.renewal = new MediaRenewal({
        player,
        episodeId,
        url: mediaUrl,
        access: services.access,
        replace,
        onUnavailable: () => {
          services.markUnavailable(episodeId, ownerId);
          this.releasePlayback(episodeId);
        },
      });
    }
    this.change({ selection: { data, ownerId, progress }, playbackRate: 1, loop: null });
  }

  readonly releasePlayback = (episodeId: string) => {
    if (this.visibleSelection()?.data.episodeId === episodeId) this.end();
  };

  readonly changePlaybackRate = (rate: number) => {
    if (!(rate >= slowest && rate <= fastest)) throw new Error("Playback rate must be between 0.3 and 2.");
    const playbackRate = Math.round(rate * 10) / 10;
    this.player.playbackRate = playbackRate;
    this.change({ playbackRate });
  };

  private cueAt(seconds: number) {
    const cues = this.visibleSelection()?.data.subtitleCues ?? [];
    return cues[subtitleCueIndexAtTime(cues, seconds * 1000)];
  }

  /** Without a chosen cue it is the one under the player. */
  readonly toggleLoop = (chosen?: SubtitleCue) =>
    this.change({ loop: this.state.loop ? null : loopRange(chosen ?? this.cueAt(this.player.currentTime)) });

  private keepLoop() {
    const { player } = this;
    const { loop } = this.state;
    if (loop && player.playing && player.currentTime * 1000 >= loop.endMs) {
      player.currentTime = loop.startMs / 1000;
    }
  }

  /** Of cues that share the target, the chosen one is looped. */
  readonly seek = (seconds: number, chosen?: SubtitleCue) => {
    const { player } = this;
    const progress = this.state.selection?.progress;
    if (progress) {
      const target = player.duration > 0 ? Math.min(seconds, player.duration) : seconds;
      const { current, latest } = progress;
      progress.seek =
        latest === current
          ? undefined
          : { seconds: target, from: player.currentTime, startedAt: Date.now(), version: latest };
    }
    player.currentTime = seconds;
    this.renewal?.exchangeSpentAddress();
    if (this.state.loop) this.change({ loop: loopRange(chosen ?? this.cueAt(seconds)) });
  };

  dispose() {
    this.stopFollowing();
    this.unsubscribe();
    this.player.release();
  }
}
