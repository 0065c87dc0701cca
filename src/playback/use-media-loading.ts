import { useStore } from "@/platform/use-store";
import { usePlayback } from "./player/playback-provider";

/** Whether the learner has to wait for the media: at first, while it stalls, and while its address is renewed. */
export function useMediaLoading() {
  const { playback, player, mediaFailed } = usePlayback();
  const status = useStore({
    getState: () => player.status,
    subscribe: (listener) => player.on("statusChange", listener),
  });
  return Boolean(playback?.mediaUrl) && !mediaFailed && status !== "readyToPlay";
}
