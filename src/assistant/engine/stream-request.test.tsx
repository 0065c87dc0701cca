/*
 * Lets `fetch` give bad answers of several kinds and follows each through `streamFetch` and
 * `zavErrorMessage` to the English sentence that the learner reads. Each case also checks that the
 * request was aborted in the end.
 */
import { assistantCopyTables } from "@/i18n/assistant/copy-tables";
import { addCopyTables } from "@/i18n/copy";
import { localizeMobileCopy } from "@/i18n/localizer";
import { zavErrorMessage } from "./error-message";
import { streamFetch } from "./stream-request";

addCopyTables(assistantCopyTables);

const page = (status: number) =>
  new Response("<html><body>Bad gateway</body></html>", { status, headers: { "content-type": "text/html" } });

const brokenLine = () =>
  new Response(
    new ReadableStream({
      // Fails at the first read, after the response itself has arrived in good order.
      pull: (line) => line.error(new TypeError("terminated")),
    }),
  );

test.each([
  [
    "a refusal",
    () => Response.json({ error: "This reply has ended." }, { status: 409 }),
    "This reply has ended.",
  ],
  ["a proxy's error page", () => page(502), "Zav can't answer right now. Try again."],
  ["a hotel's sign-in page", () => page(200), "Check your connection and try again."],
  ["a line that breaks", brokenLine, "Check your connection and try again."],
  [
    "a line that falls silent",
    () => new Response(new ReadableStream()),
    "Check your connection and try again.",
  ],
])("%s becomes a sentence that helps", async (_, answer, expected) => {
  jest.useFakeTimers();
  let signal: AbortSignal | null | undefined;
  jest.spyOn(globalThis, "fetch").mockImplementation(async (_address, options) => {
    signal = options?.signal;
    return answer();
  });
  // Opening and reading are one step here, since a refusal or a page fails in `streamFetch` and a
  // broken or silent line only in `read`.
  const read = async () => (await streamFetch("http://server.test/stream")).body?.getReader().read();
  const failure = read().catch((error: unknown) => localizeMobileCopy(zavErrorMessage(error), "en-US"));
  // The silent line fails only when `ZAV_STALE_MS` has passed, so this stretch must not be shorter
  // than that limit.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(await failure).toBe(expected);
  // Else it would keep one of the few connections.
  expect(signal?.aborted).toBe(true);
  jest.useRealTimers();
});
