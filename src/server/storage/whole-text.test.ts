/*
 * Feeds `wholeText` one complete file and two broken ones, and expects both breaks to count as
 * network failures: one shows in the size, the other only while reading.
 */
import { isNetworkFailure } from "../transport/network-failure";
import { wholeText } from "./whole-text";

const subtitles = "1\n00:00 --> 00:01\n你好";
const bytes = new TextEncoder().encode(subtitles);
/**
 * The cut falls inside the last character: 23 bytes of 24, so the size check sees 23 < 24.
 */
const half = bytes.slice(0, -1);

/** As Android tells of a connection that broke: only who reads piece by piece hears of it. */
function brokenOff() {
  const pieces = [half];
  const body = new ReadableStream({
    pull(line) {
      const piece = pieces.shift();
      if (piece) line.enqueue(piece);
      else line.error(new Error("unexpected end of stream"));
    },
  });
  // Without a content-length the size check passes, which leaves the reader's error as the only
  // sign.
  return { headers: new Headers(), body, arrayBuffer: async () => half.buffer } as unknown as Response;
}

test("half a file is a failure of the network", async () => {
  const measured = (content: BodyInit) =>
    new Response(content, { headers: { "content-length": String(bytes.length) } });
  expect(await wholeText(measured(subtitles))).toBe(subtitles);
  for (const answer of [measured(half), brokenOff()]) {
    const failure = await wholeText(answer).catch((error: unknown) => error);
    expect(isNetworkFailure(failure)).toBe(true);
  }
});
