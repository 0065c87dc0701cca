import {
  type MediaPlayer,
  MediaPlayerListeners,
  type MediaSource,
  sourceSettled,
} from "./media-player-contract";
import { takeTurnsWith } from "./sound-turn";

const elements = new WeakMap<MediaPlayer, HTMLVideoElement>();

/** What a video view takes into its frame. */
export const mediaElementOf = (player: MediaPlayer) => elements.get(player);

/** Keeps the element in the page while no view shows it: a browser stops media that leave the page. */
export function parkMediaElement(element: HTMLVideoElement) {
  element.style.display = "none";
  document.body.append(element);
}

export function createMediaPlayer(): MediaPlayer {
  const element = document.createElement("video");
  element.playsInline = true;
  element.preload = "auto";
  parkMediaElement(element);

  const { on, emit } = new MediaPlayerListeners();
  let source: MediaSource | null = null;
  let status: MediaPlayer["status"] = "idle";
  let playing = false;
  const changeStatus = (next: MediaPlayer["status"]) => {
    if (status === next) return;
    status = next;
    emit("statusChange");
  };
  const changePlaying = (next: boolean) => {
    if (playing === next) return;
    playing = next;
    emit("playingChange");
  };
  element.addEventListener("loadedmetadata", () => {
    emit("sourceLoad");
    changeStatus("readyToPlay");
  });
  element.addEventListener("error", () => changeStatus("error"));
  element.addEventListener("timeupdate", () => emit("timeUpdate"));
  // The browser's own buttons, and the end of the media.
  for (const event of ["play", "pause"]) {
    element.addEventListener(event, () => changePlaying(!element.paused));
  }

  const start = () =>
    element.play().catch(() => {
      // A browser refuses sound that nobody asked for. A broken source may yet be exchanged.
      if (element.paused && !element.error) changePlaying(false);
    });

  const player: MediaPlayer = {
    on,
    get status() {
      return status;
    },
    get playing() {
      return playing;
    },
    get duration() {
      return element.duration || 0;
    },
    get videoTracks() {
      const { readyState, videoWidth: width, videoHeight: height } = element;
      if (readyState === element.HAVE_NOTHING) return undefined;
      return width > 0 ? [{ width, height, frameRate: null, mimeType: "video/*" }] : [];
    },
    get currentTime() {
      return element.currentTime;
    },
    set currentTime(seconds) {
      element.currentTime = seconds;
    },
    get playbackRate() {
      return element.playbackRate;
    },
    set playbackRate(rate) {
      // The default outlasts a change of the source.
      element.defaultPlaybackRate = rate;
      element.playbackRate = rate;
    },
    play() {
      if (!source) return;
      changePlaying(true);
      void start();
    },
    pause() {
      changePlaying(false);
      element.pause();
    },
    async replace(next) {
      source = next;
      if (!next) {
        element.removeAttribute("src");
        element.load();
        return changeStatus("idle");
      }
      element.src = next.url;
      changeStatus("loading");
      if (playing) void start();
      await sourceSettled(player);
    },
    release() {
      void player.replace(null);
      element.remove();
    },
  };
  elements.set(player, element);
  takeTurnsWith(player);
  return player;
}

/** In a browser every player has an element of its own. */
export const createNarrationPlayer = createMediaPlayer;
