import { createListeners, type Listeners } from "./listeners";

export type MediaSource = {
  url: string;
  /** What the system shows beside its play button. */
  title: string;
  artist: string | null;
  artwork: string | null;
};

export type VideoTrack = {
  width: number;
  height: number;
  frameRate: number | null;
  mimeType: string | null;
};

export type MediaPlayerEvent = "statusChange" | "playingChange" | "timeUpdate" | "sourceLoad";

/** The one player that outlives every screen. Times are in seconds. */
export type MediaPlayer = {
  readonly status: "idle" | "loading" | "readyToPlay" | "error";
  /** Whether it plays or will as soon as it can: a source that loads, stalls or fails is no pause. */
  readonly playing: boolean;
  /** 0 until it is known. */
  readonly duration: number;
  /** Nothing until the source has loaded. */
  readonly videoTracks: readonly VideoTrack[] | undefined;
  /** Reads as the place last asked for, also before the player has got there. */
  currentTime: number;
  /** Changing it starts nothing. */
  playbackRate: number;
  /** After the end it begins anew. */
  play(): void;
  pause(): void;
  /**
   * The new source stands at its start, or at the `currentTime` set next; playing and speed stay as they are.
   * Completes once it has loaded, and fails if it cannot be.
   */
  replace(source: MediaSource | null): Promise<void>;
  /** Time is reported every quarter second while it moves. Returns what ends the subscription. */
  on(event: MediaPlayerEvent, listener: () => void): () => void;
  release(): void;
};

export class MediaPlayerListeners {
  private readonly listeners: Record<MediaPlayerEvent, Listeners> = {
    statusChange: createListeners(),
    playingChange: createListeners(),
    timeUpdate: createListeners(),
    sourceLoad: createListeners(),
  };

  readonly on = (event: MediaPlayerEvent, listener: () => void) => this.listeners[event].subscribe(listener);

  readonly emit = (event: MediaPlayerEvent) => this.listeners[event].notify();
}

/** Settles with the source that is on its way. */
export const sourceSettled = (player: Pick<MediaPlayer, "status" | "on">) =>
  new Promise<void>((resolve, reject) => {
    const unsubscribe = player.on("statusChange", check);
    function check() {
      if (player.status === "loading") return;
      unsubscribe();
      if (player.status === "error") reject(new Error("The media could not be loaded"));
      else resolve();
    }
    check();
  });
