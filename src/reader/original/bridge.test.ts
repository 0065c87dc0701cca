import { runInNewContext } from "node:vm";
import {
  assertOriginalLocator,
  type OriginalReaderCommand,
  OriginalReaderStaleSessionError,
  originalReaderCommandScript,
  parseOriginalReaderMessage,
} from "./bridge";

const release = "a".repeat(64);
const identity = {
  sessionId: "0b6ad0f5-9c1c-4a57-8f3b-2f5e2a1f9f10",
  documentId: "doc_1",
  contentChecksum: release,
};
const chapters = ["epubcfi(/6/4)", "epubcfi(/6/40)"].map((cfiBase, spineIndex) => ({
  spineIndex,
  spineHref: `${spineIndex}.xhtml`,
  cfiBase,
  checksum: release,
}));
const at = (cfi: string) => ({ kind: "epub" as const, contentChecksum: release, cfi });
const second = at("epubcfi(/6/40!/4/2/1:3)");
const location = { type: "location", index: 1, locator: second, fraction: 1, saveProgress: true };
const read = (payload: object, envelope = {}) =>
  parseOriginalReaderMessage(
    JSON.stringify({ version: 1, identity, payload, ...envelope }),
    identity,
    chapters,
  ).payload;

test("what a page may say is taken as it is, with the white space around a selection cut off", () => {
  expect(read(location)).toEqual(location);
  expect(read({ type: "selection", index: 1, locator: second, text: " word " })).toMatchObject({
    text: "word",
  });
  expect(read({ type: "link", url: "https://example.com" })).toEqual({
    type: "link",
    url: "https://example.com",
  });
});

test.each([
  ["a place in another chapter", { ...location, index: 0 }],
  ["a place in another version", { ...location, locator: { ...second, contentChecksum: "b".repeat(64) } }],
  ["a place outside of any chapter", { ...location, locator: at("epubcfi(/6/40)") }],
  ["more than the whole book", { ...location, fraction: 1.01 }],
  ["too many words", { ...location, wordKeys: Array.from({ length: 1001 }, String) }],
  ["an unknown field", { ...location, url: "x" }],
  ["an unknown field within a field", { ...location, locator: { ...second, extra: 1 } }],
  ["an empty selection", { type: "selection", index: 1, locator: second, text: "  " }],
  [
    "a chapter that the book lacks",
    { type: "artifact", requestId: identity.sessionId, artifact: { kind: "chapter", index: 2 } },
  ],
  ["a file on the device", { type: "link", url: "file:///etc/passwd" }],
  ["a script", { type: "link", url: "javascript:alert(1)" }],
  ["an address with a password", { type: "link", url: "https://me:secret@example.com" }],
  ["more text than a message may have", { type: "error", message: "x".repeat(65_536) }],
])("a message is refused: %s", (_, payload) => expect(() => read(payload)).toThrow());

test("a message of another session is told apart from a wrong one", () => {
  const other = { ...identity, sessionId: "5c1f0a55-6a0e-4a4f-9a43-0f1d8f4f3c11" };
  expect(() => read(location, { identity: other })).toThrow(OriginalReaderStaleSessionError);
  expect(() => read(location, { version: 2 })).not.toThrow(OriginalReaderStaleSessionError);
});

test("a place belongs to the chapter whose whole number it names", () => {
  expect(assertOriginalLocator(second, identity, chapters)).toBe(1);
  expect(assertOriginalLocator(at("epubcfi(/6/4!/4)"), identity, chapters)).toBe(0);
});

test("a command reaches the page unchanged, and a page that has not started is reported", () => {
  const href = "</script><!-- \u2028\u2029 \\ ' \" `";
  const command: OriginalReaderCommand = {
    version: 1,
    identity,
    payload: { type: "navigate", target: { href } },
  };
  const script = originalReaderCommandScript(command);
  expect(script).not.toMatch(/[<\u2028\u2029]/);
  const receive = jest.fn();
  const postMessage = jest.fn();
  runInNewContext(script, {
    window: { brimvexOriginalReader: { receive }, ReactNativeWebView: { postMessage } },
  });
  expect(JSON.stringify(receive.mock.calls)).toBe(JSON.stringify([[command]]));
  expect(postMessage).not.toHaveBeenCalled();
  runInNewContext(script, { window: { ReactNativeWebView: { postMessage } } });
  expect(parseOriginalReaderMessage(postMessage.mock.calls[0][0], identity, chapters).payload.type).toBe(
    "error",
  );
});
