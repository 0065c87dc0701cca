import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { hasMoved } from "@/model/playback-time";
import type { SubtitleCue } from "@/model/subtitles";
import type { MediaPlayer } from "@/platform/media-player-contract";
import { Stateful } from "@/platform/store";
import { mediaReadUrlExpiry } from "@/server/storage/signed-files";
import type { PlaybackData } from "../records/playback-record";
import { keepLoop, type LoopRange, loopRange, repeatLastLine } from "./cue-loop";
import { type MediaAccess, MediaRenewal } from "./media-renewal";
import { PlaybackTracking, type PlaybackVersions, type TrackingServices } from "./playback-tracking";
import { isAround, type Visit } from "./visit";

type PlaybackSelection = { data: PlaybackData; ownerId: string | undefined; progress: PlaybackVersions };

export type PlaybackState = {
  selection: PlaybackSelection | null;
  playbackRate: number;
  loop: LoopRange | null;
  /** The media could not be loaded, also from a fresh address. */
  mediaFailed: boolean;
  /** Where another device has got to while this one was playing, in seconds. */
  elsewhere: number | null;
};

export type PlaybackServices = TrackingServices & {
  /** Whether the server's position in this record came from this device. */
  isOwnProgress: (ownerId: string, data: PlaybackData) => boolean;
  access: MediaAccess;
  markUnavailable: (episodeId: string, ownerId: string) => void;
};

const slowest = 0.3;
const fastest = 2;

export const isOnDevice = (url: string) => !/^https?:/i.test(url);

const newState = { playbackRate: 1, loop: null, mediaFailed: false, elsewhere: null };

/** What plays, for whom, how fast and in which loop. It goes on while screens come and go. */
export class PlaybackEngine extends Stateful<PlaybackState> {
  private readonly subscriptions: (() => void)[];
  private tracking: PlaybackTracking | undefined;
  private renewal: MediaRenewal | undefined;
  /** Loads the media anew, at the same place. */
  private reload: (() => void) | undefined;
  private visit: Visit | undefined;
  /** The learner has chosen this place or is at work on it. */
  private isHeld = false;
  /** From the moment that playing begins until the media's length is known. */
  private isBeginning = false;
  /** Where the learner stopped last, here or on another device, in seconds. */
  private leftAt = 0;
  /** The screen that showed the episode last. */
  private screen: string | undefined;

  constructor(
    readonly player: MediaPlayer,
    private ownerId: string | undefined,
    private readonly services: PlaybackServices,
  ) {
    super({ selection: null, ...newState });
    this.subscriptions = [
      // The listeners of the tracking come later, and so know already whether this place counts.
      player.on("timeUpdate", () => {
        this.playOn();
        keepLoop(player, this.state.loop);
      }),
      player.on("statusChange", () => {
        // A signed address may have ended. Its renewal says when that was not the reason.
        if (player.status === "error") {
          if (!this.renewal) this.failMedia();
        } else if (this.state.mediaFailed) this.change({ mediaFailed: false });
        this.beginAnew();
      }),
      player.on("playingChange", () => {
        this.playOn();
        this.isBeginning = player.playing;
        this.beginAnew();
        if (player.playing) this.isHeld = false;
        if (player.playing && player.status === "error" && !this.renewal) this.reload?.();
        // Without tracking it is the episode that ends, not its media.
        if (!player.playing && this.tracking) repeatLastLine(player, this.state.loop);
      }),
    ];
  }

  private failMedia() {
    this.player.pause();
    this.change({ mediaFailed: true });
  }

  readonly retryMedia = () => {
    this.change({ mediaFailed: false });
    this.player.play();
  };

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
    this.change({ selection: null, mediaFailed: false, elsewhere: null });
  }

  private stopFollowing() {
    this.tracking?.stop();
    this.renewal?.stop();
    this.tracking = undefined;
    this.renewal = undefined;
    this.reload = undefined;
    this.visit = undefined;
    this.isHeld = false;
  }

  readonly selectPlayback = (data: PlaybackData) => {
    const selection = this.visibleSelection();
    const selected = selection?.data;
    if (!selection || selected?.episodeId !== data.episodeId || !selected.mediaUrl) return this.start(data);
    if (data.mediaUrl && isOnDevice(data.mediaUrl) !== isOnDevice(selected.mediaUrl))
      return this.changeSource(selection, data);
    this.takeServerProgress(selection, data);
    if (data.mediaUrl) this.renewal?.offer(data.mediaUrl);
    if (data.subtitleCues !== selected.subtitleCues) {
      this.change({ selection: { ...selection, data: { ...selected, subtitleCues: data.subtitleCues } } });
    }
  };

  /**
   * The copy on this device takes over when the network is gone, and gives way when it is deleted. All else goes on:
   * playing, the loop, a visit, and the question where another device has got to.
   */
  private changeSource(selection: PlaybackSelection, data: PlaybackData) {
    this.takeServerProgress(selection, data);
    const { currentTime } = this.player;
    this.renewal?.stop();
    this.load(data);
    this.player.currentTime = currentTime;
    this.change({ selection: { ...selection, data }, mediaFailed: false });
  }

  /**
   * Another device may have moved on. A learner who listens here, has turned to this place or has got to one that the
   * server did not take is asked; otherwise the player goes to the other device's place.
   */
  private takeServerProgress({ progress, ownerId }: PlaybackSelection, data: PlaybackData) {
    const version = data.resumeProgressUpdatedAt;
    // A copy on this device may know an older one only.
    if (!version || version <= (progress.latest ?? "")) return;
    progress.latest = version;
    if (!ownerId || this.services.isOwnProgress(ownerId, data)) return;
    const seconds = data.resumePositionMs / 1000;
    this.leftAt = seconds;
    const { visit, player } = this;
    const isUnsaved = this.tracking?.hasUnsavedPlace();
    if (visit && isUnsaved) visit.elsewhere = seconds;
    else if (visit) visit.home = seconds;
    else if (player.playing || this.isHeld || isUnsaved) this.change({ elsewhere: seconds });
    else {
      this.tracking?.leavePlace();
      this.changeElsewhere(null);
      progress.current = version;
      this.moveTo(seconds);
    }
  }

  /** For the learner's work on a line: the player is not to leave it meanwhile. */
  readonly holdPlace = () => {
    this.isHeld = true;
  };

  /** Shows the place that a link names. The learner's own stays what it was until they seek or play well past it. */
  readonly visitPlace = (start: number, end = start) => {
    this.tracking?.stepAside();
    const { home, elsewhere } = this.visit ?? {
      home: this.player.currentTime,
      elsewhere: this.state.elsewhere,
    };
    this.visit = { home, elsewhere, start, end };
    this.changeElsewhere(null);
    this.moveTo(start);
  };

  /** For each screen that comes to the front: what a link showed on another one is over. */
  readonly enterScreen = (screen: string) => {
    if (screen === this.screen) return;
    this.screen = screen;
    this.isHeld = false;
    this.returnHome();
  };

  /**
   * For each screen that closes. Unless the learner listens on, what a link showed there is over: the play button of the
   * system or of a headset is to go on at their own place.
   */
  readonly leaveScreen = (screen: string) => {
    if (screen === this.screen && !this.player.playing) this.returnHome();
  };

  private returnHome() {
    const { visit, player } = this;
    if (!visit) return;
    player.pause();
    this.endVisit();
    this.moveTo(visit.home);
  }

  private endVisit() {
    const { visit } = this;
    if (!visit) return;
    this.visit = undefined;
    this.tracking?.stepBack();
    this.changeElsewhere(visit.elsewhere);
  }

  private changeElsewhere(elsewhere: number | null) {
    if (elsewhere !== this.state.elsewhere) this.change({ elsewhere });
  }

  private playOn() {
    const { player, visit } = this;
    if (!player.playing || !visit || isAround(visit, player.currentTime)) return;
    if (visit.elsewhere === null) this.stayHere();
    else this.endVisit();
  }

  /** For an episode that was finished. Each device measures its end in its own way, so the place may lie moments before. */
  private beginAnew() {
    const { player } = this;
    if (!this.isBeginning || !player.duration) return;
    this.isBeginning = false;
    const { currentTime } = player;
    if (!hasMoved(currentTime, this.leftAt) && player.duration - currentTime < 1) this.moveTo(0);
  }

  /** Goes on from here: positions replace the place of before, also that of another device. */
  readonly stayHere = () => {
    this.endVisit();
    const { selection } = this.state;
    if (selection) {
      const { progress } = selection;
      progress.current = progress.latest;
      progress.seek = undefined;
    }
    this.changeElsewhere(null);
    this.tracking?.keepPlace();
  };

  private start(data: PlaybackData) {
    const { player, services, ownerId } = this;
    // Before the player moves: its last position belongs to the old episode.
    this.stopFollowing();
    player.pause();
    const version = data.resumeProgressUpdatedAt;
    const progress: PlaybackVersions = { current: version, latest: version };
    this.load(data);
    this.leftAt = data.resumePositionMs / 1000;
    player.currentTime = this.leftAt;
    player.playbackRate = 1;
    if (data.episodeId) this.tracking = new PlaybackTracking(ownerId, data, player, progress, services);
    this.change({ selection: { data, ownerId, progress }, ...newState });
  }

  private load(data: PlaybackData) {
    const { player, services, ownerId } = this;
    const { episodeId, mediaUrl } = data;
    const replace = (url: string | null) =>
      player.replace(url ? { url, title: data.title, artist: data.creator, artwork: data.coverUrl } : null);
    // A source that cannot be loaded shows in the player's status, and the renewal sees to it.
    replace(mediaUrl).catch(() => {});
    this.renewal = undefined;
    if (episodeId && mediaUrl && ownerId && mediaReadUrlExpiry(mediaUrl) !== null) {
      this.renewal = new MediaRenewal({
        player,
        episodeId,
        url: mediaUrl,
        access: services.access,
        replace,
        onFailed: () => this.failMedia(),
        onUnavailable: () => {
          services.markUnavailable(episodeId, ownerId);
          this.releasePlayback(episodeId);
        },
      });
    }
    this.reload =
      this.renewal?.retry ??
      (() => {
        const { currentTime } = player;
        replace(mediaUrl).catch(() => {});
        player.currentTime = currentTime;
      });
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

  /** Of cues that share the target, the chosen one is looped. */
  readonly seek = (seconds: number, chosen?: SubtitleCue) => {
    if (this.visit && isAround(this.visit, seconds)) return this.moveTo(seconds, chosen);
    this.isHeld = !this.player.playing;
    if (this.visit) {
      // What another device has got to meanwhile is still to be asked about.
      this.endVisit();
    } else {
      if (seconds === this.state.elsewhere) this.tracking?.leavePlace();
      this.changeElsewhere(null);
    }
    this.moveTo(seconds, chosen);
  };

  private moveTo(seconds: number, chosen?: SubtitleCue) {
    const { player } = this;
    const progress = this.state.selection?.progress;
    if (progress) {
      const target = player.duration > 0 ? Math.min(seconds, player.duration) : seconds;
      const { current, latest } = progress;
      // Neither a look elsewhere nor an open question replaces the other device's place.
      progress.seek =
        latest === current || this.visit || this.state.elsewhere !== null
          ? undefined
          : { seconds: target, from: player.currentTime, startedAt: Date.now(), version: latest };
    }
    player.currentTime = seconds;
    this.renewal?.exchangeSpentAddress();
    if (this.state.loop) this.change({ loop: loopRange(chosen ?? this.cueAt(seconds)) });
  }

  dispose() {
    this.stopFollowing();
    for (const unsubscribe of this.subscriptions) unsubscribe();
    this.player.release();
  }
}
