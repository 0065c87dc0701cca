import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";

/**
 * Refetches a screen's queries when it comes into view, when the app returns to the front while it is in view, and
 * once at `resetAt` (milliseconds since the epoch), the moment its data goes out of date.
 */
export function useStudyRefresh(refetch: () => unknown, enabled = true, resetAt?: number) {
  const focused = useIsFocused();

  useEffect(() => {
    if (!focused || !enabled) return;
    refetch();
    return subscribeAppActive((active) => {
      if (active) refetch();
    });
  }, [focused, enabled, refetch]);

  const refetchInView = useEffectEvent(() => {
    if (focused && isAppActive()) refetch();
  });
  useEffect(() => {
    if (!enabled || resetAt === undefined) return;
    // A little late, so that the server's clock has passed the moment too; never at once, or a wrong clock would loop.
    const timer = setTimeout(refetchInView, Math.max(1000, resetAt - Date.now() + 100));
    return () => clearTimeout(timer);
  }, [enabled, resetAt]);
}
