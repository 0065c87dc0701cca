import { useEffect, useRef } from "react";

/** For work that takes its time: the function tells whether the view that began it is still there. */
export function useIsMounted() {
  const mounted = useRef(false);
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);
  return () => mounted.current;
}
