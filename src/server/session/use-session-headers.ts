import { useEffect, useState } from "react";
import { cookieHeaders } from "@/platform/request-credentials";
import { readStoredCookie } from "./auth-client";

type SessionHeaders = {
  state: "reading" | "ready" | "failed";
  /** None in a browser, which brings the session itself, but only for pictures without headers of ours. */
  headers?: Record<string, string>;
};

/** What the request for a picture carries that only its owner may see. `wanted` is false for one that is for everybody. */
export function useSessionHeaders(wanted = true): SessionHeaders {
  const [session, setSession] = useState<SessionHeaders>({ state: "reading" });
  useEffect(() => {
    if (!wanted) return;
    let current = true;
    readStoredCookie().then(
      (cookie) => {
        const headers = cookieHeaders(cookie);
        const isEmpty = Object.keys(headers).length === 0;
        if (current) setSession({ state: "ready", headers: isEmpty ? undefined : headers });
      },
      () => current && setSession({ state: "failed" }),
    );
    return () => {
      current = false;
    };
  }, [wanted]);
  return wanted ? session : { state: "ready" };
}
