/*
 * Plays the page's side of an `OriginalReadingSession`. `openBook` makes a book of a given length,
 * opens a session on it and runs each script in a small context whose `window` records the
 * commands. `say` and `ask` send messages back under the identity that the first command carried.
 * The tests check how files are cut into parts, when sending stops, which messages are refused and
 * which failure texts a learner sees.
 */
import { runInNewContext } from "node:vm";
import { sha256Hex } from "@/platform/digest";
import { ebookObjectKey } from "../records/ebook-objects";
import { bookFailureText } from "./book-failure";
import { type OriginalReaderCommand, originalReaderCommandSchema } from "./bridge";
import { OriginalReadingSession } from "./reading-session";

const documentId = "doc_1";
const release = "a".repeat(64);
const sessionId = "0b6ad0f5-9c1c-4a57-8f3b-2f5e2a1f9f10";
const requestId = "5c1f0a55-6a0e-4a4f-9a43-0f1d8f4f3c11";

/** A book of so many bytes, read from this device by a page that notes what it is told. */
function openBook(length: number) {
  // Values wrap at 256, so parts that were swapped or shifted would mostly show in the comparison.
  const bytes = new Uint8Array(length).map((_, index) => index);
  // The checksum is taken here, once. A test that changes `bytes` later therefore has a file that
  // no longer matches its manifest.
  const stored = (kind: "epub" | "json") => {
    const checksum = sha256Hex(bytes);
    return { objectKey: ebookObjectKey(documentId, checksum, kind), checksum, url: "https://files.example/" };
  };
  const received: OriginalReaderCommand[] = [];
  const events = {
    ready: jest.fn(),
    location: jest.fn(),
    selection: jest.fn(),
    link: jest.fn(),
    failure: jest.fn(),
  };
  // Already resolved, so parts follow each other without a pause until `freeze` replaces it.
  let frames = Promise.resolve();
  const session = OriginalReadingSession.create({
    documentId,
    resume: null,
    events,
    fetcher: fetch,
    createId: () => sessionId,
    manifest: {
      documentId,
      contentChecksum: release,
      cueSetChecksum: release,
      layout: "reflowable",
      expiresAt: "2020-01-01T00:00:00Z",
      package: stored("epub"),
      chapters: [{ spineIndex: 0, spineHref: "1.xhtml", cfiBase: "epubcfi(/6/2)", cues: stored("json") }],
    },
    refreshManifest: async () => undefined,
    readSavedFile: async () => bytes,
    run: (script) => {
      // Objects made in the other context have that context's prototypes; the trip through JSON
      // rebuilds them here, and the schema checks each command.
      const receive = (command: unknown) =>
        received.push(originalReaderCommandSchema.parse(JSON.parse(JSON.stringify(command))));
      runInNewContext(script, { window: { brimvexOriginalReader: { receive } } });
    },
    nextFrame: () => frames,
  });
  // Records the "open" command before anything else, which is where `say` finds the identity.
  session?.open();
  const say = (payload: object, identity = received[0]?.identity) =>
    session?.receive(JSON.stringify({ version: 1, identity, payload }));
  const ask = () => say({ type: "artifact", requestId, artifact: { kind: "package" } });
  const parts = () => received.flatMap(({ payload }) => (payload.type === "artifact" ? [payload] : []));
  return {
    bytes,
    session,
    events,
    received,
    say,
    ask,
    parts,
    /** Holds the screen still; the function that it gives lets it go on. */
    freeze() {
      // A promise runs its executor at once, so `thaw` is already the real `resolve` when it is
      // returned.
      let thaw = () => {};
      frames = new Promise((resolve) => {
        thaw = resolve;
      });
      return thaw;
    },
  };
}
/**
 * Real time, enough for the session's chain of promises to run out before a test looks.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

// The edges of the part length: an empty file still makes one part, a full part is not followed by
// an empty one, and one byte more makes a second.
test.each([
  [0, [0]],
  [131_072, [131_072]],
  [131_073, [131_072, 1]],
])("a file of %i bytes reaches the page in parts", async (length, lengths) => {
  const { ask, parts, bytes } = openBook(length);
  ask();
  await settle();
  const decoded = parts().map(({ base64 }) => Buffer.from(base64, "base64"));
  expect(decoded.map((part) => part.length)).toEqual(lengths);
  expect(parts().map(({ part, final }) => [part, final])).toEqual(
    lengths.map((_, part) => [part, part === lengths.length - 1]),
  );
  expect(Buffer.concat(decoded).equals(bytes)).toBe(true);
});

test("nothing more is sent for a request that was given up, nor after the end", async () => {
  const { ask, say, parts, received, session, freeze } = openBook(400_000);
  const thaw = freeze();
  ask();
  await settle();
  // Part 0 has gone out and the session waits for the next frame; after the thaw it must notice
  // the cancelled request before part 1.
  say({ type: "cancel", requestId });
  thaw();
  await settle();
  expect(parts()).toHaveLength(1);
  ask();
  session?.close();
  // Comes after the end and must be dropped, which leaves "close" as the last command.
  session?.send({ type: "turn", direction: "next" });
  await settle();
  expect(received.at(-1)?.payload.type).toBe("close");
});

test("a wrong message ends the session, one of an earlier session is nothing", async () => {
  const { ask, say, events, received } = openBook(10);
  const earlier = { ...received[0]?.identity, sessionId: requestId } as OriginalReaderCommand["identity"];
  say({ type: "error", message: "Late" }, earlier);
  expect(events.failure).not.toHaveBeenCalled();
  ask();
  // The first request is noted before its file is read, so a second with the same id is refused
  // even without waiting.
  ask();
  expect(events.failure).toHaveBeenLastCalledWith("Duplicate original EPUB resource request");
  say({ type: "ready", more: 1 });
  // One failure for the repeated request, one for the unknown field `more`; the message from the
  // other session added none.
  expect(events.failure).toHaveBeenCalledTimes(2);
  expect(events.ready).not.toHaveBeenCalled();
});

test("a learner hears that their copy is damaged, and nothing of what only developers understand", async () => {
  const { ask, bytes, received } = openBook(10);
  // The session reads this same array, so its first byte now contradicts the checksum in the
  // manifest.
  bytes[0] = 99;
  ask();
  await settle();
  const failure = received.at(-1)?.payload;
  expect(failure?.type === "artifact-error" && bookFailureText(failure.message)).toContain(
    "请删除后重新下载",
  );
  // Technical text gives way to a general sentence, while text already written for readers passes
  // as it is.
  expect(bookFailureText("EPUB artifact request failed (500)")).toBe("原书页面无法加载，请重试。");
  expect(bookFailureText("检查网络后重试。")).toBe("检查网络后重试。");
});
