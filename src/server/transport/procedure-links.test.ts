/*
 * These tests drive `procedureLinks` through a real untyped client while a replaced global `fetch`
 * records each request and makes up the reply. `requests`, `answer` and `isHidden` are shared by
 * the tests, and the hooks around each test set them back. What is checked is which calls share a
 * request, and how a call ends when it is cancelled, unanswered or refused.
 */
import { createTRPCUntypedClient } from "@trpc/client";
import type { AppRouter } from "../../../local-server/router";
import { advanceSessionGeneration, subscribeSessionRevalidation } from "../session/auth-status";
import { procedureLinks } from "./procedure-links";

const requests: { method: string; path: string; headers: HeadersInit | undefined }[] = [];
let answer: (calls: number) => unknown;
const realFetch = globalThis.fetch;

beforeEach(() => {
  // Emptied in place, because the fake fetch keeps pushing to this same array.
  requests.length = 0;
  answer = (calls) => Array.from({ length: calls }, () => ({ result: { data: null } }));
  globalThis.fetch = async (address, options) => {
    const { pathname, searchParams } = new URL(String(address));
    requests.push({ method: options?.method ?? "", path: pathname, headers: options?.headers });
    // A batch joins its procedure names with commas in the path, so "user.me,review.queue" asks
    // for two answers.
    const answers = answer(pathname.split(",").length);
    // A batch expects a list of answers, a call that travels alone expects the bare one.
    return Response.json(searchParams.has("batch") ? answers : (answers as unknown[])[0]);
  };
});
let isHidden = false;
afterEach(() => {
  globalThis.fetch = realFetch;
  isHidden = false;
  jest.restoreAllMocks();
});

const client = createTRPCUntypedClient<AppRouter>({
  links: procedureLinks({
    url: "http://server.test/api/trpc",
    headers: async () => ({ "x-trpc-source": "mobile-app" }),
    credentials: "omit",
    // Read through a closure for each call, so a test can hide the app after the client was built.
    isHidden: () => isHidden,
  }),
});

test("calls of one moment travel together, except those that must travel alone", async () => {
  await Promise.all([
    client.query("user.me"),
    client.query("review.queue"),
    client.query("user.getAccountDeletionStatus", { receiptToken: "receipt" }),
    client.query("review.queue", { cards: [] }),
  ]);
  // Four calls make three requests: the receipt goes alone, the queue with `cards` becomes a POST,
  // and the other two share a GET. Sorted, because the order in which separate requests leave
  // doesn't matter here.
  expect(requests.map(({ method, path }) => `${method} ${path}`).sort()).toEqual([
    "GET /api/trpc/user.getAccountDeletionStatus",
    "GET /api/trpc/user.me,review.queue",
    "POST /api/trpc/review.queue",
  ]);
});

test("calls are sent behind a locked screen, where no timer runs", async () => {
  isHidden = true;
  // No callback given to `setTimeout` runs now, so a call that waited for the batch timer would
  // never reach `fetch`.
  jest.spyOn(globalThis, "setTimeout").mockReturnValue(0 as never);
  await client.mutation("ebookAudio.saveProgress", {});
  expect(requests).toHaveLength(1);
});

test("a call that is given up ends at once, also within a shared request", async () => {
  let reply = () => {};
  const held = new Promise<void>((resolve) => {
    reply = resolve;
  });
  const answering = globalThis.fetch;
  // The reply is held back before the request is recorded, so `requests` stays empty until
  // `reply()` runs.
  globalThis.fetch = (...request) => held.then(() => answering(...request));
  const reader = new AbortController();
  const given = client.query("user.me", undefined, { signal: reader.signal });
  const other = client.query("review.queue");
  // Attached before the abort, so that the rejection already has a handler when it comes.
  const outcome = expect(given).rejects.toThrow("Request cancelled");
  await new Promise(setImmediate);
  reader.abort();
  await outcome;
  reply();
  await expect(other).resolves.toBeNull();
  // One request served both calls, and giving up the first did not cut off the second.
  expect(requests).toHaveLength(1);
});

test("a call that nobody answers ends after a while, a change later than a question", async () => {
  jest.useFakeTimers();
  globalThis.fetch = () => new Promise(() => {});
  const ended = jest.fn();
  void client.query("user.me").catch(({ message }) => ended(message));
  void client.mutation("user.updateProfile").catch(({ message }) => ended(message));
  // At 60 s the query is past its limit of 20 s, while the mutation still has 30 of its 90 s left.
  // The second step, to 120 s, ends that one too.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(ended.mock.calls).toEqual([["服务器没有及时回应。"]]);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(ended).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});

test("a refused call has the session checked once, one of an ended session does not", async () => {
  const revalidate = jest.fn();
  const unsubscribe = subscribeSessionRevalidation(revalidate);
  answer = () => [{ error: { code: -32001, message: "Signed out", data: { code: "UNAUTHORIZED" } } }];

  await expect(client.query("user.me")).rejects.toMatchObject({ message: "Signed out" });
  expect(revalidate).toHaveBeenCalledTimes(1);

  const late = client.query("user.me");
  // The call noted its session generation when it began, one line above. Advancing it before the
  // refusal arrives makes the refusal belong to an ended session, so the count stays at 1.
  advanceSessionGeneration();
  await expect(late).rejects.toMatchObject({ data: { code: "UNAUTHORIZED" } });
  expect(revalidate).toHaveBeenCalledTimes(1);
  unsubscribe();
});
