import { useSyncExternalStore } from "react";
import { usePlayback } from "./player/playback-provider";

/** Whether the learner has to wait for the media: at first, while it stalls, and while its address is renewed. */
export function useMediaLoading() {
  const { playback, player, mediaFailed } = usePlayback();
  const status = useSyncExternalStore(
    (listener) => player.on("statusChange", listener),
    () => player.status,
  );
  return Boolean(playback?.mediaUrl) && !mediaFailed && status !== "readyToPlay";
}
