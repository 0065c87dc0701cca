import { subtitleCueIndexAtTime } from "@/model/cue-index";
import { hasMoved } from "@/model/playback-time";
import type { SubtitleCue } from "@/model/subtitles";
import type { MediaPlayer } from "@/platform/media-player-contract";
import { StoreOwner } from "@/platform/store";
import { mediaReadUrlExpiry } from "@/server/storage/signed-files";
import type { PlaybackData } from "../records/playback-record";
import { keepLoop, type LoopRange, loopRange, repeatLastLine } from "./cue-loop";
import { type MediaAccess, MediaRenewal } from "./media-renewal";
import { isAround, type Place, shownPlace } from "./place";
import { PlaybackTracking, type PlaybackVersions, type TrackingServices } from "./playback-tracking";

type PlaybackSelection = { data: PlaybackData; ownerId: string | undefined; progress: PlaybackVersions };

export type PlaybackState = {
  selection: PlaybackSelection | null;
  playbackRate: number;
  loop: LoopRange | null;
  /** The media could not be loaded, also from a fresh address. */
  mediaFailed: boolean;
  place: Place;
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

const newState = { playbackRate: 1, loop: null, mediaFailed: false, place: shownPlace };

/** What plays, for whom, how fast and in which loop. It goes on while screens come and go. */
export class PlaybackEngine extends StoreOwner<PlaybackState> {
  private readonly subscriptions: (() => void)[];
  private tracking: PlaybackTracking | undefined;
  private renewal: MediaRenewal | undefined;
  /** Loads the media anew, at the same place. */
  private reload: (() => void) | undefined;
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
      // Registered before the tracking's listeners, which rely on `playOn` having decided whether this place counts.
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
        if (player.playing) this.changePlace({ isChosen: false });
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
    this.change({ selection: null, mediaFailed: false, place: shownPlace });
  }

  private stopFollowing() {
    this.tracking?.stop();
    this.renewal?.stop();
    this.tracking = undefined;
    this.renewal = undefined;
    this.reload = undefined;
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
    const { place } = this.state;
    const isBusy = !place.visit && (this.player.playing || place.isChosen);
    const isUnsaved = place.counts && this.tracking?.hasUnsavedPlace();
    if (isBusy || isUnsaved) this.changePlace({ elsewhere: seconds });
    else this.follow(seconds);
  }

  /** Takes the place of another device for the learner's own. */
  private follow(seconds: number) {
    const { visit } = this.state.place;
    this.replaceOtherPlace();
    this.change({ place: { ...shownPlace, visit: visit && { ...visit, home: seconds } } });
    if (!visit) this.moveTo(seconds);
  }

  private changePlace(change: Partial<Place>) {
    this.change({ place: { ...this.state.place, ...change } });
  }

  /** The learner knows where another device has got to: from now on positions replace its place. */
  private replaceOtherPlace() {
    const progress = this.state.selection?.progress;
    if (!progress) return;
    progress.current = progress.latest;
    progress.seek = undefined;
  }

  /** Playing begins elsewhere than where the learner has turned to. That has answered the question all the same. */
  private settleSeek() {
    if (this.state.place.elsewhere === null) this.replaceOtherPlace();
  }

  /** For the learner's work on a line: the player is not to leave it meanwhile. */
  readonly holdPlace = () => this.changePlace({ isChosen: true });

  /** Shows the place that a link names. The learner's own stays what it was until they seek or play well past it. */
  readonly visitPlace = (start: number, end = start) => {
    this.tracking?.savePlace();
    const { home } = this.state.place.visit ?? { home: this.player.currentTime };
    this.changePlace({ visit: { start, end, home } });
    this.moveTo(start);
  };

  /** For each screen that comes to the front: what a link showed on another one is over. */
  readonly enterScreen = (screen: string) => {
    if (screen === this.screen) return;
    this.screen = screen;
    this.changePlace({ isChosen: false });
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
    const { visit } = this.state.place;
    if (!visit) return;
    this.player.pause();
    this.changePlace({ visit: undefined, isChosen: false });
    this.moveTo(visit.home);
  }

  /** What plays becomes the learner's own place; what a link shows only once they are well past it. */
  private playOn() {
    const { player } = this;
    const { visit, counts } = this.state.place;
    const isSettled = visit ? isAround(visit, player.currentTime) : counts;
    if (!player.playing || isSettled) return;
    this.settleSeek();
    this.changePlace({ visit: undefined, counts: true });
  }

  /** For an episode that was finished. Each device measures its end in its own way, so the place may lie moments before. */
  private beginAnew() {
    const { player } = this;
    if (!this.isBeginning || !player.duration) return;
    this.isBeginning = false;
    const { currentTime } = player;
    if (hasMoved(currentTime, this.leftAt) || player.duration - currentTime >= 1) return;
    this.settleSeek();
    this.moveTo(0);
  }

  /** Goes on from here, and not where another device has got to. */
  readonly stayHere = () => {
    this.replaceOtherPlace();
    this.changePlace({ counts: true, elsewhere: null });
    this.tracking?.savePlace();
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
    const placeCounts = () => this.state.place.counts && !this.state.place.visit;
    if (data.episodeId)
      this.tracking = new PlaybackTracking(ownerId, data, player, progress, services, placeCounts);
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
    const { visit, elsewhere } = this.state.place;
    if (!visit && seconds === elsewhere) return this.follow(seconds);
    if (!visit || !isAround(visit, seconds)) this.turnTo(seconds);
    this.moveTo(seconds, chosen);
  };

  /** The learner leaves what a link shows, or goes on at a place that neither they nor another device had got to. */
  private turnTo(seconds: number) {
    const { player } = this;
    const { visit, elsewhere } = this.state.place;
    // A question that came up behind a link's place has not been seen yet.
    const stillAsked = visit ? elsewhere : null;
    this.changePlace({ visit: undefined, isChosen: !player.playing, elsewhere: stillAsked });
    const progress = this.state.selection?.progress;
    if (!progress || stillAsked !== null || progress.latest === progress.current) return;
    // As `replaceOtherPlace`, but only once the player has arrived: a late time may still be from before.
    progress.seek = {
      seconds: Math.min(seconds, player.duration || seconds),
      from: player.currentTime,
      startedAt: Date.now(),
      version: progress.latest,
    };
  }

  private moveTo(seconds: number, chosen?: SubtitleCue) {
    this.player.currentTime = seconds;
    this.renewal?.exchangeSpentAddress();
    if (this.state.loop) this.change({ loop: loopRange(chosen ?? this.cueAt(seconds)) });
  }

  dispose() {
    this.stopFollowing();
    for (const unsubscribe of this.subscriptions) unsubscribe();
    this.player.release();
  }
}
