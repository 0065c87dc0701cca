import { createVideoPlayer, type VideoPlayer } from "expo-video";
import {
  type MediaPlayer,
  MediaPlayerListeners,
  type MediaSource,
  sourceSettled,
  type VideoTrack,
} from "./media-player-contract";
import { takeTurnsWith } from "./sound-turn";
import { pausesForNextSource } from "./source-change";

function openPlayer() {
  const player = createVideoPlayer(null);
  player.audioMixingMode = "auto";
  player.timeUpdateEventInterval = 0.25;
  // Android would deepen the voices of slowed-down speech.
  player.preservesPitch = true;
  return player;
}

let shared: VideoPlayer | undefined;
let narrating: VideoPlayer | undefined;

/** One for the life of the app. A released one would throw at every screen that is going with it. */
export function nativePlayer() {
  shared ??= openPlayer();
  return shared;
}

const nativeSource = ({ url, title, artist, artwork }: MediaSource) => ({
  uri: url,
  metadata: { title, artist: artist ?? undefined, artwork: artwork ?? undefined },
});

/** A seek that has not arrived by then never will. */
const seekLimitMs = 2_000;

/** What reads a book aloud: with a player of its own it leaves the app's at its place. */
export function createNarrationPlayer() {
  narrating ??= openPlayer();
  return createMediaPlayer(narrating);
}

export function createMediaPlayer(native = nativePlayer()): MediaPlayer {
  const { on, emit } = new MediaPlayerListeners();
  let source: MediaSource | null = null;
  /** Sources on their way. Until they have come, iOS goes on with the old one and Android names neither. */
  let exchanges = 0;
  let nativeStatus = native.status;
  let playing = false;
  let videoTracks: VideoTrack[] | undefined;
  /** The time last reported, and whether the report is being given: asking Android for it blocks the app. */
  let reported = 0;
  let reporting = false;
  /** The place asked for, as long as the system may still name the old one. */
  let target: { seconds: number; readyAt?: number } | undefined;

  const changePlaying = (next: boolean) => {
    if (playing === next) return;
    playing = next;
    emit("playingChange");
  };

  function readTime() {
    const { status, duration } = player;
    if (target && status !== "readyToPlay") return target.seconds;
    // A source that has failed may have forgotten its place.
    const time = reporting || status === "error" ? reported : native.currentTime;
    if (!target) return time;
    target.readyAt ??= Date.now();
    if (duration > 0) target.seconds = Math.min(target.seconds, duration);
    const isUnderWay = Math.abs(time - target.seconds) > 1 && Date.now() - target.readyAt < seekLimitMs;
    if (isUnderWay) return target.seconds;
    target = undefined;
    return time;
  }

  const subscriptions = [
    // What an event tells is newer than what iOS answers when it is asked.
    native.addListener("statusChange", ({ status }) => {
      nativeStatus = status;
      if (exchanges === 0) emit("statusChange");
    }),
    native.addListener("playingChange", ({ isPlaying }) => {
      if (exchanges > 0) return;
      if (isPlaying) playing = true;
      // Paused by the system, or at the end. A stall or a failure shows in the status.
      else if (player.status === "readyToPlay") playing = false;
      emit("playingChange");
      // At its end Android still means to play, and would at the next seek. Who plays on at once must not be paused first,
      // see `pausesForNextSource`.
      if (nativeStatus === "idle" && !playing) native.pause();
    }),
    native.addListener("timeUpdate", ({ currentTime }) => {
      // Android reports whether or not anything moves.
      if (exchanges > 0 || currentTime === reported) return;
      reported = currentTime;
      reporting = true;
      try {
        emit("timeUpdate");
      } finally {
        reporting = false;
      }
    }),
    native.addListener("sourceLoad", ({ availableVideoTracks }) => {
      if (exchanges > 0) return;
      videoTracks = availableVideoTracks.map(({ size, frameRate, mimeType }) => ({
        ...size,
        frameRate,
        mimeType,
      }));
      emit("sourceLoad");
    }),
  ];

  const player: MediaPlayer = {
    on,
    get status() {
      if (!source) return "idle";
      if (exchanges > 0) return "loading";
      // So Android calls a source that has played to its end.
      return nativeStatus === "idle" ? "readyToPlay" : nativeStatus;
    },
    get playing() {
      return playing;
    },
    get duration() {
      // Android gives a huge negative number for one that it does not know yet.
      return exchanges > 0 ? 0 : Math.max(0, native.duration);
    },
    get videoTracks() {
      return videoTracks;
    },
    get currentTime() {
      return readTime();
    },
    set currentTime(seconds) {
      target = { seconds };
      if (exchanges === 0) native.currentTime = seconds;
    },
    get playbackRate() {
      return native.playbackRate;
    },
    set playbackRate(rate) {
      native.playbackRate = rate;
      // For iOS a speed is a command to play.
      if (!playing || exchanges > 0) native.pause();
    },
    play() {
      if (!source) return;
      const { duration } = player;
      if (duration > 0 && readTime() >= duration - 0.1) player.currentTime = 0;
      changePlaying(true);
      if (exchanges === 0) native.play();
    },
    pause() {
      changePlaying(false);
      native.pause();
    },
    async replace(next) {
      source = next;
      target = { seconds: 0 };
      reported = 0;
      videoTracks = undefined;
      if (!next || pausesForNextSource) native.pause();
      // Without a source the lock screen must not go on naming the last one.
      native.staysActiveInBackground = next !== null;
      native.showNowPlayingNotification = next !== null;
      if (!next) {
        // Done at once: the other way may overtake, and so take out, a source that follows.
        native.replace(null, true);
        return emit("statusChange");
      }
      exchanges += 1;
      try {
        await native.replaceAsync(nativeSource(next));
      } finally {
        exchanges -= 1;
      }
      if (exchanges === 0 && source) {
        if (target?.seconds) native.currentTime = target.seconds;
        if (playing) native.play();
        // At its end the old source still meant to play, and the new one would.
        else native.pause();
        emit("statusChange");
      }
      await sourceSettled(player);
    },
    release() {
      for (const subscription of subscriptions) subscription.remove();
      void player.replace(null);
    },
  };
  takeTurnsWith(player);
  return player;
}
