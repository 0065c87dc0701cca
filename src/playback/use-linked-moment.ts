import { useEffect, useEffectEvent, useRef } from "react";
import { clipRange } from "./source-clip";

type LinkedMoment = {
  episodeId: string | undefined;
  active: boolean;
  moment: string | undefined;
  end: string | undefined;
  visit: (seconds: number) => void;
};

/** Visits the moment that a link names, once. With an end it is a clip, which plays by itself. */
export function useLinkedMoment({ episodeId, active, moment, end, visit }: LinkedMoment) {
  const lastVisited = useRef<string>(undefined);
  const go = useEffectEvent(visit);
  useEffect(() => {
    if (!active || !moment || clipRange(moment, end)) return;
    const key = `${episodeId}:${moment}`;
    if (key === lastVisited.current) return;
    lastVisited.current = key;
    const seconds = Number(moment);
    if (Number.isFinite(seconds) && seconds >= 0) go(seconds);
  }, [episodeId, active, moment, end]);
}
