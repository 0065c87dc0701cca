// Not run by the app: a player for tests.

import {
  type MediaPlayer,
  MediaPlayerListeners,
  type MediaSource,
  sourceSettled,
} from "@/platform/media-player-contract";

/** Loads at once unless told to hold or fail, and moves on only when the test says so. */
export function createFakeMediaPlayer() {
  const { on, emit } = new MediaPlayerListeners();
  const state = {
    status: "idle" as MediaPlayer["status"],
    playing: false,
    duration: 600,
    source: null as MediaSource | null,
    /** Set, a new source stays in the loading state until `becomeReady`. */
    holdsLoading: false,
  };
  const changeStatus = (status: MediaPlayer["status"]) => {
    state.status = status;
    emit("statusChange");
  };
  const changePlaying = (playing: boolean) => {
    if (state.playing === playing) return;
    state.playing = playing;
    emit("playingChange");
  };
  const player: MediaPlayer = {
    on,
    get status() {
      return state.status;
    },
    get playing() {
      return state.playing;
    },
    get duration() {
      return state.duration;
    },
    videoTracks: undefined,
    currentTime: 0,
    playbackRate: 1,
    play: () => changePlaying(true),
    pause: () => changePlaying(false),
    async replace(source) {
      state.source = source;
      player.currentTime = 0;
      changeStatus(source && !state.holdsLoading ? "readyToPlay" : "loading");
      await sourceSettled(player);
    },
    release() {},
  };
  return {
    player,
    state,
    becomeReady: () => changeStatus("readyToPlay"),
    fail: () => changeStatus("error"),
    reportTime(seconds: number) {
      player.currentTime = seconds;
      emit("timeUpdate");
    },
  };
}
