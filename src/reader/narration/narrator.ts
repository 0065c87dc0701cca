import { clampPlaybackPosition, hasMoved } from "@/model/playback-time";
import type { MediaPlayer } from "@/platform/media-player-contract";
import { StoreOwner } from "@/platform/store";
import type { EbookTrack } from "./ebook-audio-listing";

/** A paragraph and the narration it belongs to. */
export type Telling = { audioId: string; track: EbookTrack };

export type NarratorState = {
  /** What plays or stands ready to play. */
  telling: Telling | undefined;
  isReady: boolean;
  isPlaying: boolean;
  /** The audio cannot be loaded, also from a fresh address. */
  hasFailed: boolean;
  /** The paragraph is over and the next one still being spoken: it follows by itself. */
  isWaiting: boolean;
  seconds: number;
};

export type NarratorServices = {
  player: MediaPlayer;
  /** The app's own player: only one of the two is heard at a time. */
  mainPlayer: Pick<MediaPlayer, "playing" | "pause" | "on">;
  /** The name that the system shows. */
  title: string;
  onPlace: (telling: Telling, seconds: number) => void;
  /** What follows a paragraph, if anything does: "soon" when it is still being spoken. */
  next: (telling: Telling) => Telling | "soon" | undefined;
  /** The same paragraph with a fresh address, if it can still be heard. */
  renew: (telling: Telling) => Promise<Telling | undefined>;
};

const reportSeconds = 5;
/** The last time that a player reports may lie a little before the end. */
const endTolerance = 0.3;
/** From the very end there would be nothing to hear. */
const lastStart = 0.05;

const silent: NarratorState = {
  telling: undefined,
  isReady: false,
  isPlaying: false,
  hasFailed: false,
  isWaiting: false,
  seconds: 0,
};

/** Reads a book aloud, paragraph after paragraph, as long as its screen is in front. */
export class Narrator extends StoreOwner<NarratorState> {
  private readonly subscriptions: (() => void)[];
  private isInFront = false;
  /** Stays while another screen is in front, so that the narration goes on when this one returns. */
  private wantsToPlay = false;
  private reported: number | undefined;
  /** Signed addresses end while somebody listens: each start gets one fresh address without a word. */
  private hasRenewed = false;

  constructor(private readonly services: NarratorServices) {
    super(silent);
    const { player, mainPlayer } = services;
    this.subscriptions = [
      player.on("timeUpdate", () => this.followTime()),
      player.on("playingChange", () => this.followPlaying()),
      player.on("statusChange", () => this.followStatus()),
      mainPlayer.on("playingChange", () => {
        if (mainPlayer.playing && (this.state.isPlaying || this.state.isWaiting)) this.pause();
      }),
    ];
  }

  readonly start = (telling: Telling, seconds = 0) => {
    this.hasRenewed = false;
    this.wantsToPlay = true;
    this.open(telling, seconds);
  };

  private open(telling: Telling, from: number) {
    const { player, title } = this.services;
    const { url, duration } = telling.track;
    this.report();
    const seconds = clampPlaybackPosition(from, duration - lastStart);
    this.reported = seconds;
    const goesOn = this.wantsToPlay && this.isInFront;
    // First, since the old paragraph's last events would count for the new one.
    this.set({ ...silent, telling, seconds, isPlaying: goesOn && player.playing });
    // No pause between two paragraphs: behind a locked screen Android would not let the player begin again.
    if (!goesOn) player.pause();
    // A source that cannot be loaded shows in the player's status.
    player.replace({ url, title, artist: null, artwork: null }).catch(() => {});
    player.currentTime = seconds;
    this.goOn();
  }

  private goOn() {
    if (!this.wantsToPlay || !this.isInFront || !this.state.telling) return;
    this.services.mainPlayer.pause();
    this.services.player.play();
  }

  readonly setInFront = (isInFront: boolean) => {
    if (this.isInFront === isInFront) return;
    this.isInFront = isInFront;
    if (isInFront) this.goOn();
    else this.services.player.pause();
  };

  private pause() {
    this.wantsToPlay = false;
    this.services.player.pause();
    if (this.state.isWaiting) this.change({ isWaiting: false });
  }

  readonly toggle = () => {
    if (this.state.isPlaying) return this.pause();
    const { telling, seconds } = this.state;
    this.wantsToPlay = true;
    if (telling && seconds >= telling.track.duration) this.seek(0);
    this.goOn();
  };

  readonly seek = (seconds: number) => {
    this.services.player.currentTime = seconds;
    this.change({ seconds, isWaiting: false });
    this.report();
  };

  /** Goes on if the next paragraph has been spoken meanwhile. */
  readonly followUp = () => {
    const { telling, isWaiting } = this.state;
    if (!telling || !isWaiting) return;
    const following = this.services.next(telling);
    if (following === "soon") return;
    if (following) this.start(following);
    else this.change({ isWaiting: false });
  };

  /** Loads the paragraph from a fresh address, at the same place. */
  readonly retry = async () => {
    const { telling, seconds } = this.state;
    if (!telling) return;
    this.change({ hasFailed: false, isReady: false });
    const fresh = await this.services.renew(telling).catch(() => undefined);
    if (this.state.telling !== telling) return;
    if (fresh) this.open(fresh, seconds);
    else this.change({ hasFailed: true });
  };

  /** Closes the paragraph; its place is reported. */
  readonly stop = () => {
    if (!this.state.telling) return;
    this.report();
    this.wantsToPlay = false;
    this.set(silent);
    this.services.player.pause();
    this.services.player.replace(null).catch(() => {});
  };

  dispose() {
    this.stop();
    for (const unsubscribe of this.subscriptions) unsubscribe();
    this.services.player.release();
  }

  private report() {
    const { telling, seconds } = this.state;
    if (!telling || seconds === this.reported) return;
    const isOver = seconds === telling.track.duration;
    if (!isOver && !hasMoved(seconds, this.reported ?? 0)) return;
    this.reported = seconds;
    this.services.onPlace(telling, seconds);
  }

  private followTime() {
    const { telling, isPlaying, isReady } = this.state;
    const { currentTime } = this.services.player;
    if (!telling || !isReady || !Number.isFinite(currentTime)) return;
    this.change({ seconds: clampPlaybackPosition(currentTime, telling.track.duration) });
    if (isPlaying && Math.abs(this.state.seconds - (this.reported ?? 0)) >= reportSeconds) this.report();
  }

  private followPlaying() {
    const { player, next } = this.services;
    const { telling, isPlaying } = this.state;
    if (!telling || player.playing === isPlaying) return;
    this.followTime();
    this.change({ isPlaying: player.playing });
    const wasToPlay = this.wantsToPlay;
    // Earphones and the lock screen have buttons, too. A browser also tells of a pause when it fails.
    if (this.isInFront && player.status !== "error") this.wantsToPlay = player.playing;
    if (player.playing) return;
    const { duration } = telling.track;
    // The file itself knows best; it may not know yet.
    const end = Math.min(duration, player.duration || duration);
    const isOver = wasToPlay && this.isInFront && this.state.seconds >= end - endTolerance;
    if (isOver) this.change({ seconds: duration });
    this.report();
    if (!isOver) return;
    const following = next(telling);
    if (following && following !== "soon") return this.start(following);
    this.change({ isWaiting: following === "soon" });
  }

  private followStatus() {
    const { status } = this.services.player;
    if (!this.state.telling) return;
    this.change({ isReady: status === "readyToPlay" });
    if (status !== "error") return;
    if (this.hasRenewed) return this.change({ hasFailed: true });
    this.hasRenewed = true;
    void this.retry();
  }
}
