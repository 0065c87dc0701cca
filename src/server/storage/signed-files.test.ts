/*
 * Checks how signed media addresses are dated, compared, renewed and fetched, against a scripted
 * fetch and a clock held at one instant. `answerWith` queues the answers, the code under test
 * takes them in order, and `requested` keeps the addresses asked for, so that surplus or missing
 * requests show as well as wrong results.
 */
import { readMediaUrls } from "./media-read-urls";
import {
  fetchRenewableMedia,
  mediaReadObjectIdentity,
  mediaReadUrlExpiry,
  mediaReadUrlIsCurrent,
  SignedFiles,
} from "./signed-files";

const now = Date.UTC(2025, 0, 1);
/**
 * Signed at `now` unless told otherwise: `signed(60)` ends 60 seconds after the clock's start.
 */
const signed = (seconds: number | string, path = "a/b.mp3", date = "20250101T000000Z") =>
  `https://media.test/${path}?X-Amz-Date=${date}&X-Amz-Expires=${seconds}&X-Amz-Signature=f`;

const realFetch = globalThis.fetch;
const requested: string[] = [];
/**
 * An empty queue throws words that do not count as a network failure, so a surplus request fails
 * the test instead of causing a renewal.
 */
const answerWith = (...answers: (Response | Error)[]) => {
  globalThis.fetch = async (address) => {
    requested.push(String(address));
    const answer = answers.shift();
    if (answer instanceof Response) return answer;
    throw answer ?? new Error("One request too many");
  };
};

beforeEach(() => {
  jest.useFakeTimers({ now });
  requested.length = 0;
});
afterEach(() => {
  globalThis.fetch = realFetch;
});

// Null stands for an end that cannot be read: zero seconds, a number beyond the safe integers,
// month 13, parameter names in lower case, a query behind the `#`.
test.each([
  [signed(3600), now + 3_600_000],
  [signed(3600).replace("https", "HTTPS"), now + 3_600_000],
  [signed(0), null],
  [signed("9".repeat(20)), null],
  [signed(3600, "a", "20251301T000000Z"), null],
  [signed(3600).toLowerCase(), null],
  ["https://media.test/a/b.mp3#?X-Amz-Date=20250101T000000Z&X-Amz-Expires=3600", null],
])("%s ends at %s", (url, expiry) => expect(mediaReadUrlExpiry(url)).toBe(expiry));

// The comparison is strict: 30 seconds equal the margin and fail, 31 pass. A given end goes before
// the signature, and one that cannot be parsed becomes NaN, which is later than nothing.
test("a URL is current until half a minute before its end", () => {
  expect(mediaReadUrlIsCurrent(signed(30))).toBe(false);
  expect(mediaReadUrlIsCurrent(signed(31))).toBe(true);
  expect(mediaReadUrlIsCurrent("https://media.test/open.mp3")).toBe(true);
  expect(mediaReadUrlIsCurrent(signed(3600), "no date")).toBe(false);
});

test("an object keeps its identity under a new signature", () => {
  expect(mediaReadObjectIdentity("https://Media.test:443/a.mp3?x#y")).toBe("https://media.test/a.mp3");
  expect(mediaReadObjectIdentity("media/a.mp3?x")).toBe("media/a.mp3");
});

const refused = () => new Response("no", { status: 403 });

test.each([
  ["an expired one is renewed before it is asked for", signed(10), [new Response("ok")], 200, ["fresh"]],
  ["a refused one is renewed once", signed(60), [refused(), refused()], 403, [signed(60), "fresh"]],
  [
    "an unreachable one too",
    signed(60),
    [new TypeError("Failed to fetch"), new Response("ok")],
    200,
    [signed(60), "fresh"],
  ],
  ["a missing file stays missing", signed(60), [new Response("", { status: 404 })], 404, [signed(60)]],
  ["an unsigned one cannot be renewed", "https://media.test/a", [refused()], 403, ["https://media.test/a"]],
])("of the URLs, %s", async (_, url, answers, status, addresses) => {
  answerWith(...answers);
  expect((await fetchRenewableMedia(url, async () => "fresh")).status).toBe(status);
  expect(requested).toEqual(addresses);
});

// Every address here ends 900 seconds after `now` while the clock stands at 3600, so even the
// renewed one reads as spent. That switches the clock check off: the third read goes straight to
// `/new`, and only its 403 brings `/newer`.
test("a phone whose clock is ahead asks for fresh addresses once, then leaves the end to the storage", async () => {
  const renewals = [signed(900, "new"), signed(900, "newer")];
  const renew = jest.fn(async () => renewals.shift() ?? "");
  const files = new SignedFiles(signed(900, "old"), { renew });
  const read = () => files.fetch((address) => address);
  jest.setSystemTime(now + 3_600_000);
  answerWith(...["one", "two"].map((text) => new Response(text)), refused(), new Response("three"));
  await Promise.all([read(), read()]);
  expect(renew).toHaveBeenCalledTimes(1);
  await read();
  expect(requested.map((address) => new URL(address).pathname)).toEqual(["/new", "/new", "/new", "/newer"]);
});

// The thrown words alone would count as a network failure and bring a renewal, so the signal has
// to be looked at first.
test("a cancelled request is not renewed", async () => {
  const controller = new AbortController();
  const renew = jest.fn();
  globalThis.fetch = async () => {
    controller.abort();
    throw new TypeError("Network request failed");
  };
  await expect(fetchRenewableMedia(signed(60), renew, controller.signal)).rejects.toThrow(
    "Request cancelled",
  );
  expect(renew).not.toHaveBeenCalled();
});

test("asks for fresh URLs in one request and tells of a refusal or of silence", async () => {
  const items = [{ kind: "episode", id: "epi_1", purpose: "audio" }] as const;
  answerWith(Response.json({ items: [{ url: "u", expiresAt: null, more: 1 }] }), refused());
  await expect(readMediaUrls("https://api.test/api/", items, {})).resolves.toEqual([
    { url: "u", expiresAt: null },
  ]);
  await expect(readMediaUrls("https://api.test/api", items, {})).rejects.toMatchObject({ status: 403 });
  expect(requested).toEqual(Array(2).fill("https://api.test/api/media/read-urls"));

  globalThis.fetch = () => new Promise(() => {});
  // Attached before the clock moves, so that the rejection finds a handler when it comes.
  const unanswered = expect(readMediaUrls("https://api.test", items, {})).rejects.toThrow("没有及时回应");
  await jest.advanceTimersByTimeAsync(60_000);
  await unanswered;
});
