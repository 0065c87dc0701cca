import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";

/**
 * What a dialog asks about. The question ends when the learner leaves the screen or the mode it belongs to, and an
 * action that comes to its end later neither closes another question nor moves on from another screen.
 */
export function useConfirmation<Subject>(allowed: boolean) {
  const focused = useIsFocused();
  const turn = useRef(0);
  const [subject, setSubject] = useState<Subject>();
  const possible = focused && allowed;

  useEffect(() => {
    if (!possible) return;
    return () => {
      turn.current += 1;
      setSubject(undefined);
    };
  }, [possible]);

  const ask = (next: Subject) => {
    turn.current += 1;
    setSubject(next);
  };
  /** Called as the action starts; what it returns closes the dialog, and says whether it was still this one. */
  const begin = () => {
    const asked = turn.current;
    return () => {
      if (asked !== turn.current) return false;
      setSubject(undefined);
      return true;
    };
  };
  return { subject, ask, close: () => setSubject(undefined), begin };
}
