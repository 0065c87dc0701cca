import { createVideoPlayer, type VideoPlayer } from "expo-video";
import { type MediaPlayer, MediaPlayerListeners, type MediaSource } from "./media-player-contract";

const nativePlayers = new WeakMap<MediaPlayer, VideoPlayer>();

/** What a video view draws. */
export const nativePlayerOf = (player: MediaPlayer) => nativePlayers.get(player) ?? null;

const nativeSource = (source: MediaSource | null) =>
  source && {
    uri: source.url,
    metadata: {
      title: source.title,
      artist: source.artist ?? undefined,
      artwork: source.artwork ?? undefined,
    },
  };

export function createMediaPlayer(): MediaPlayer {
  const native = createVideoPlayer(null);
  native.audioMixingMode = "auto";
  native.timeUpdateEventInterval = 0.25;
  native.staysActiveInBackground = true;
  native.showNowPlayingNotification = true;

  const { on, emit } = new MediaPlayerListeners();
  // While a source is exchanged the system still speaks of the old one.
  let exchanges = 0;
  let startTime: number | undefined;
  native.addListener("statusChange", () => exchanges === 0 && emit("statusChange"));
  native.addListener("playingChange", () => emit("playingChange"));
  native.addListener("timeUpdate", () => exchanges === 0 && emit("timeUpdate"));
  native.addListener("sourceLoad", () => emit("sourceLoad"));

  const player: MediaPlayer = {
    on,
    get status() {
      return exchanges > 0 ? "loading" : native.status;
    },
    get playing() {
      return native.playing;
    },
    get duration() {
      return native.duration;
    },
    get videoTracks() {
      return native.availableVideoTracks.map(({ size, frameRate, mimeType }) => ({
        ...size,
        frameRate,
        mimeType,
      }));
    },
    get currentTime() {
      return startTime ?? native.currentTime;
    },
    set currentTime(seconds) {
      if (exchanges > 0) startTime = seconds;
      else native.currentTime = seconds;
    },
    get playbackRate() {
      return native.playbackRate;
    },
    set playbackRate(rate) {
      native.playbackRate = rate;
    },
    play: () => native.play(),
    pause: () => native.pause(),
    async replace(source) {
      exchanges += 1;
      startTime = 0;
      try {
        await native.replaceAsync(nativeSource(source));
      } finally {
        exchanges -= 1;
        if (exchanges === 0) {
          if (startTime) native.currentTime = startTime;
          startTime = undefined;
          emit("statusChange");
        }
      }
    },
    release: () => native.release(),
  };
  nativePlayers.set(player, native);
  return player;
}
