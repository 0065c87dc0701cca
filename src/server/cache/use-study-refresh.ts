import { useEffect, useEffectEvent } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { useInView } from "./use-in-view";

/**
 * Refetches a screen's queries when it comes into view, when the app returns to the front while it is in view, and
 * once at `resetAt` (milliseconds since the epoch), the moment its data goes out of date.
 */
export function useStudyRefresh(refetch: () => unknown, enabled = true, resetAt?: number) {
  const inView = useInView();
  // Callers give a new function with each render, which is no occasion to ask the server again.
  const refresh = useEffectEvent(refetch);

  useEffect(() => {
    if (!inView || !enabled) return;
    // Asks anew also while a request is under way: one from before the learner left may never be answered.
    refresh();
    return subscribeAppActive((active) => active && refresh());
  }, [inView, enabled]);

  const refetchInView = useEffectEvent(() => {
    if (inView && isAppActive()) refetch();
  });
  useEffect(() => {
    if (!enabled || resetAt === undefined) return;
    // A little late, so that the server's clock has passed the moment too; never at once, or a wrong clock would loop.
    const timer = setTimeout(refetchInView, Math.max(1000, resetAt - Date.now() + 100));
    return () => clearTimeout(timer);
  }, [enabled, resetAt]);
}
