import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { isAppActive } from "@/platform/app-state";
import { isInProgress } from "./own-content";
import type { useMobileManagedContentQuery } from "./queries";

const refreshMs = 5000;

/** Reads the list again while it is in view and the server is at work on one of its items. */
export function useProcessingRefresh(
  { data, refetch }: ReturnType<typeof useMobileManagedContentQuery>,
  active = true,
) {
  const working = data?.pages.some(({ items }) => items.some(isInProgress)) ?? false;
  const waits = useIsFocused() && active && working;
  const refresh = useEffectEvent(() => {
    if (isAppActive()) void refetch({ cancelRefetch: false });
  });
  useEffect(() => {
    if (!waits) return;
    const timer = setInterval(() => refresh(), refreshMs);
    return () => clearInterval(timer);
  }, [waits]);
}
