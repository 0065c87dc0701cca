import { useRef, useState } from "react";

/** What is being saved just now, by name. A save blocks only itself: a second press on it comes to nothing. */
export function useInFlight() {
  // A second press may come before the first is drawn.
  const running = useRef(new Set<string>());
  const [shown, setShown] = useState<readonly string[]>([]);
  return {
    has: (name: string) => shown.includes(name),
    begin: (name: string) => {
      if (running.current.has(name)) return false;
      running.current.add(name);
      setShown([...running.current]);
      return true;
    },
    end: (name: string) => {
      running.current.delete(name);
      setShown([...running.current]);
    },
  };
}
