import { httpBatchLink, httpLink, splitLink, TRPCClientError, type TRPCLink } from "@trpc/client";
import { observable } from "@trpc/server/observable";
import { hasReviewSnapshot } from "@/model/review-snapshot";
import { cancelled, tookTooLong } from "@/platform/signals";
import type { AppRouter } from "../../../local-server/router";
import { requestSessionRevalidation, sessionGeneration } from "../session/auth-status";
import { hearServerTime } from "./server-clock";
import { readServerErrorData } from "./server-error";
import { noteServerAnswer } from "./server-silence";

type Transport = {
  url: string;
  headers: () => Promise<Record<string, string>>;
  credentials: RequestCredentials;
  /** Whether the app is out of sight. */
  isHidden: () => boolean;
};

/** A refused call has the session checked, unless that session has ended since the call began. Refusals are answers, too. */
const hearAnswers: TRPCLink<AppRouter> =
  () =>
  ({ op, next }) =>
    observable((observer) => {
      const generation = sessionGeneration();
      return next(op).subscribe({
        next(value) {
          noteServerAnswer();
          observer.next(value);
        },
        complete: () => observer.complete(),
        error(error) {
          const { code } = readServerErrorData(error);
          if (code) noteServerAnswer();
          if (code === "UNAUTHORIZED") requestSessionRevalidation(generation);
          observer.error(error);
        },
      });
    });

/**
 * After so long the server does not answer any more, and the learner can only try again: phones themselves would wait
 * for ever, and a form that saves can't be left. What the server has to write first, such as an explanation, takes time.
 */
const questionLimitMs = 20_000;
const changeLimitMs = 90_000;

/** A request that several calls share is cut off only once all of them are cancelled. Each call ends by itself. */
const endEachCall: TRPCLink<AppRouter> =
  () =>
  ({ op, next }) =>
    observable((observer) => {
      const end = (reason: Error) => observer.error(TRPCClientError.from(reason));
      const leave = () => end(cancelled());
      const limitMs = op.type === "query" ? questionLimitMs : changeLimitMs;
      const timer = setTimeout(() => end(tookTooLong()), limitMs);
      op.signal?.addEventListener("abort", leave);
      const call = next(op).subscribe(observer);
      if (op.signal?.aborted) leave();
      return () => {
        clearTimeout(timer);
        op.signal?.removeEventListener("abort", leave);
        call.unsubscribe();
      };
    });

/**
 * Calls of the same moment travel in one request. A deletion receipt keeps to a request of its own, and so does a queue
 * request with the cards of a round, which would be too long for an address. Behind a locked screen each call travels
 * alone: the shared request waits for a timer, and Android runs none until the app is in sight again.
 */
export function procedureLinks({ url, headers, credentials, isHidden }: Transport): TRPCLink<AppRouter>[] {
  const transport = {
    url,
    headers,
    fetch: async (address: RequestInfo | URL | string, options?: RequestInit) => {
      const response = await fetch(String(address), { ...options, credentials });
      hearServerTime(response);
      return response;
    },
  };
  return [
    hearAnswers,
    endEachCall,
    splitLink({
      condition: ({ path, input }) => path === "review.queue" && hasReviewSnapshot(input),
      true: httpLink({ ...transport, methodOverride: "POST" }),
      false: splitLink({
        condition: ({ path }) => path === "user.getAccountDeletionStatus" || isHidden(),
        true: httpLink(transport),
        false: httpBatchLink(transport),
      }),
    }),
  ];
}
