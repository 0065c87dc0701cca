import { useRef, useState } from "react";
import { useIsMounted } from "./use-is-mounted";

/**
 * For the actions of a form that exclude each other, such as the choice of a picture and the save: while one runs,
 * another press of any does nothing. `running` names the one at work.
 */
export function useOneAtATime<Name extends string>() {
  const [running, setRunning] = useState<Name>();
  // The second press of two quick ones comes before the form is drawn again.
  const busy = useRef(false);
  /** To be asked after each wait of the work: what ends after the form has closed must change nothing. */
  const isMounted = useIsMounted();

  async function run(name: Name, work: (isMounted: () => boolean) => Promise<unknown>) {
    if (busy.current || !isMounted()) return;
    busy.current = true;
    setRunning(name);
    await work(isMounted).finally(() => {
      busy.current = false;
      setRunning(undefined);
    });
  }
  return { running, run, isMounted };
}
