/*
 * Turns a ticking device clock into study time through studyTime, with the tick held in state so
 * that each second renders anew.
 */
import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { isAppActive } from "@/platform/app-state";
import { studyTime } from "./study-clock";

/** The server's time, renewed each second while the screen is in view. */
export function useStudyNow(serverNow: string | undefined, fetchedAt: number) {
  const focused = useIsFocused();
  const [tick, setTick] = useState(() => Date.now());
  useEffect(() => {
    if (!focused) return;
    // The tick stood still out of focus; waiting for the timer would show the old time a second
    // longer.
    setTick(Date.now());
    const timer = setInterval(() => {
      if (isAppActive()) setTick(Date.now());
    }, 1000);
    return () => clearInterval(timer);
  }, [focused]);
  return studyTime(tick, serverNow, fetchedAt);
}
