import { useEffect, useState } from "react";
import { type AuthStatus, getAuthStatus } from "@/server/session/auth-status";
import { takeSessionRestore } from "./session-restore";

/** Has the stored session verified at start, and again when the learner asks for it. */
export function useSessionRestore(status: AuthStatus) {
  const [attempt, setAttempt] = useState(0);
  const [failed, setFailed] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt runs the restore anew
  useEffect(() => {
    if (status !== "checking") return;
    let watching = true;
    const { ended, leave } = takeSessionRestore();
    ended.catch(() => {
      if (watching && getAuthStatus() === "checking") setFailed(true);
    });
    return () => {
      watching = false;
      leave();
    };
  }, [status, attempt]);

  const retry = () => {
    setFailed(false);
    setAttempt((earlier) => earlier + 1);
  };
  return { failed, retry };
}
