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
  readonly playing: boolean;
  readonly duration: number;
  readonly videoTracks: readonly VideoTrack[];
  /** May be set while a source loads; playback then starts there. */
  currentTime: number;
  playbackRate: number;
  play(): void;
  pause(): void;
  /** Completes once the source has loaded, and fails if it cannot be. */
  replace(source: MediaSource | null): Promise<void>;
  /** Time is reported every quarter second while it moves. Returns what ends the subscription. */
  on(event: MediaPlayerEvent, listener: () => void): () => void;
  release(): void;
};

export class MediaPlayerListeners {
  private readonly listeners = new Map<MediaPlayerEvent, Set<() => void>>();

  readonly on = (event: MediaPlayerEvent, listener: () => void) => {
    const listeners = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, listeners.add(listener));
    return () => {
      listeners.delete(listener);
    };
  };

  readonly emit = (event: MediaPlayerEvent) => {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener();
  };
}
