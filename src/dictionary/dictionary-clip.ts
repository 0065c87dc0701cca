import { failureText } from "@/server/transport/failure-text";

type ClipState = { status: "idle" | "loading" | "playing"; error: string | null };

export const idleClip: ClipState = { status: "idle", error: null };

type SoundEvents = { onEnd: () => void; onError: () => void };

type ClipOptions = {
  /** Without one the sound's address is asked for at the first press. */
  url?: string | null;
  /** Starts a sound and returns what ends it. */
  play: (url: string, events: SoundEvents) => () => void;
  onChange: (state: ClipState) => void;
};

/** Ends the clip that is heard or being fetched. The whole app has one. */
let stopCurrent: (() => void) | undefined;

/** The sound behind one play button. */
export function createDictionaryClip({ url: known, play, onChange }: ClipOptions) {
  let url = known?.trim();
  let state = idleClip;
  let endSound: (() => void) | undefined;
  /** Counts on with every stop, so that an answer that comes too late is known. */
  let turn = 0;

  function show(next: ClipState) {
    state = next;
    onChange(next);
  }

  function stop(error = state.error) {
    if (stopCurrent === stopThis) stopCurrent = undefined;
    turn += 1;
    endSound?.();
    endSound = undefined;
    if (state.status !== "idle" || state.error !== error) show({ status: "idle", error });
  }
  const stopThis = () => stop();

  function start(address: string) {
    show({ status: "playing", error: null });
    endSound = play(address, { onEnd: stopThis, onError: () => stop("发音播放失败，请重试。") });
  }

  /** Plays, or stops what plays. */
  async function press(findUrl: () => Promise<string>) {
    if (state.status === "loading") return;
    if (state.status === "playing") return stop();
    stopCurrent?.();
    stopCurrent = stopThis;
    if (url) return start(url);
    show({ status: "loading", error: null });
    const asked = turn;
    try {
      const found = await findUrl();
      if (asked !== turn) return;
      url = found;
      start(found);
    } catch (error) {
      if (asked === turn) stop(failureText(error, "发音加载失败，请重试。"));
    }
  }

  return { press, stop: stopThis };
}
