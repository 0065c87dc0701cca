import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";

/**
 * Leaves the screen once its work is done. What has come over it meanwhile, such as a share, stays: this one goes when the
 * learner comes back to it.
 */
export function useLeaveWhenDone(done: boolean, leave: () => void) {
  const focused = useIsFocused();
  const leaveNow = useEffectEvent(leave);
  useEffect(() => {
    if (done && focused) leaveNow();
  }, [done, focused]);
}
