import { useEffect, useState } from "react";
import { serverTime } from "@/server/transport/server-clock";

/** A timer beyond this fires at once; what lies further off is approached in steps. */
const longestTimer = 2 ** 31 - 1;

/**
 * The present, as far as a view depends on it: renewed when one of the turning points is reached, and at least as late
 * as `seenAt`, the moment when the data arrived. In milliseconds since the epoch, by the server's clock; `seenAt` is
 * told by the phone's.
 */
export function useMoment(seenAt: number, ...turningPoints: (string | null | undefined)[]) {
  const [reached, setReached] = useState(0);
  const now = serverTime(Math.max(seenAt, reached));
  const ahead = turningPoints.map((point) => Date.parse(point ?? "")).filter((point) => point > now);
  const next = Math.min(...ahead);
  useEffect(() => {
    if (next === Number.POSITIVE_INFINITY) return;
    // Data from the cache may have been seen long ago.
    const wait = Math.min(next - Math.max(now, serverTime(Date.now())), longestTimer);
    const timer = setTimeout(() => setReached(Date.now()), wait);
    return () => clearTimeout(timer);
  }, [next, now]);
  return now;
}
