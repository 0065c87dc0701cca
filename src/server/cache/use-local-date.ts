import { useEffect, useState } from "react";
import { subscribeAppActive } from "@/platform/app-state";

const nextMidnight = (date: Date) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + 1).getTime();

/** The current local date, renewed after midnight and whenever the app returns to the front. */
export function useLocalDate() {
  const [date, setDate] = useState(() => new Date());
  useEffect(() => {
    const renew = () => setDate(new Date());
    const timer = setTimeout(renew, nextMidnight(date) - Date.now() + 100);
    const unsubscribe = subscribeAppActive((active) => {
      if (active) renew();
    });
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [date]);
  return date;
}
