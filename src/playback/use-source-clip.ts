import { useCallback, useEffect, useRef } from "react";
import { usePlayback } from "./player/playback-provider";
import { clipRange, playSourceClip } from "./source-clip";

type SourceClip = {
  episodeId: string | undefined;
  active: boolean;
  start: string | undefined;
  end: string | undefined;
};

/** Plays the clip that a link asks for, once. Returns what every playback action of the learner's calls first. */
export function useSourceClip({ episodeId, active, start, end }: SourceClip) {
  const { player, visitPlace, loopCurrentCue: looping, toggleLoop } = usePlayback();
  const lastBegun = useRef<string>(undefined);
  const running = useRef<ReturnType<typeof playSourceClip>>(undefined);

  useEffect(() => {
    const range = active && episodeId ? clipRange(start, end) : null;
    const key = [episodeId, start, end].join(":");
    if (!range || key === lastBegun.current) return;
    // The loop would hold the player before the clip's end. Its change brings this effect back.
    if (looping) return toggleLoop();
    const onBegin = () => {
      lastBegun.current = key;
    };
    const clip = playSourceClip({ player, ...range, visitPlace, onBegin });
    running.current = clip;
    return () => {
      running.current = undefined;
      clip.stop();
    };
  }, [player, visitPlace, toggleLoop, episodeId, active, start, end, looping]);

  return useCallback(() => running.current?.cancel(), []);
}
