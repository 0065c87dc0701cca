import { type MediaPlayer, MediaPlayerListeners } from "./media-player-contract";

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
  let status: MediaPlayer["status"] = "idle";
  const changeStatus = (next: MediaPlayer["status"]) => {
    if (status === next) return;
    status = next;
    emit("statusChange");
  };
  element.addEventListener("loadedmetadata", () => {
    emit("sourceLoad");
    changeStatus("readyToPlay");
  });
  element.addEventListener("error", () => changeStatus("error"));
  element.addEventListener("timeupdate", () => emit("timeUpdate"));
  // A new source stops playback without a word about a pause.
  for (const event of ["play", "pause", "ended", "emptied"])
    element.addEventListener(event, () => emit("playingChange"));

  const player: MediaPlayer = {
    on,
    get status() {
      return status;
    },
    get playing() {
      return !element.paused && !element.ended;
    },
    get duration() {
      return element.duration || 0;
    },
    get videoTracks() {
      const { videoWidth: width, videoHeight: height } = element;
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
      element.playbackRate = rate;
    },
    play() {
      // A refused start leaves the player paused, which its button shows; a broken source reports itself.
      element.play().catch(() => {});
    },
    pause: () => element.pause(),
    replace(source) {
      if (!source) {
        element.removeAttribute("src");
        element.load();
        changeStatus("idle");
        return Promise.resolve();
      }
      changeStatus("loading");
      element.src = source.url;
      return new Promise((resolve, reject) => {
        const unsubscribe = on("statusChange", () => {
          if (status === "loading") return;
          unsubscribe();
          if (status === "readyToPlay") resolve();
          else reject(new Error("The media could not be loaded"));
        });
      });
    },
    release() {
      element.removeAttribute("src");
      element.load();
      element.remove();
    },
  };
  elements.set(player, element);
  return player;
}
