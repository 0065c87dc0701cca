import { useCallback, useEffect, useEffectEvent, useRef } from "react";
import { type ClipPlayer, clipRange, playSourceClip } from "./source-clip";

type SourceClip = {
  player: ClipPlayer;
  episodeId: string | undefined;
  active: boolean;
  start: string | undefined;
  end: string | undefined;
  looping: boolean;
  disableLoop: () => void;
};

/** Plays the clip that a link asks for, once. Returns what every playback action of the learner's calls first. */
export function useSourceClip({ player, episodeId, active, start, end, looping, disableLoop }: SourceClip) {
  const lastBegun = useRef<string>(undefined);
  const running = useRef<ReturnType<typeof playSourceClip>>(undefined);
  const endLoop = useEffectEvent(disableLoop);

  useEffect(() => {
    const range = active && episodeId ? clipRange(start, end) : null;
    const key = [episodeId, start, end].join(":");
    if (!range || key === lastBegun.current) return;
    // The loop would hold the player before the clip's end. Its change brings this effect back.
    if (looping) return endLoop();
    const onBegin = () => {
      lastBegun.current = key;
    };
    const clip = playSourceClip({ player, ...range, onBegin });
    running.current = clip;
    return () => {
      running.current = undefined;
      clip.stop();
    };
  }, [player, episodeId, active, start, end, looping]);

  return useCallback(() => running.current?.cancel(), []);
}
