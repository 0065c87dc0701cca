import { isNetworkFailure } from "../transport/network-failure";
import { wholeText } from "./whole-text";

test("half a file is a failure of the network", async () => {
  const subtitles = "1\n00:00 --> 00:01\n你好";
  const size = String(new TextEncoder().encode(subtitles).length);
  const answer = (text: string) => new Response(text, { headers: { "content-length": size } });
  expect(await wholeText(answer(subtitles))).toBe(subtitles);
  const failure = await wholeText(answer(subtitles.slice(0, 9))).catch((error: unknown) => error);
  expect(isNetworkFailure(failure)).toBe(true);
});
