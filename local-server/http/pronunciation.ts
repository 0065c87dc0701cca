/*
 * Serves a word or short sentence as speech. The path gives accent and text, and `recording`
 * returns a kept file or has a new one made.
 */
import type { Exchange } from "./exchange";
import { sendFile } from "./send-file";
import { recording } from "./speech";

const voices = { uk: "en-gb", us: "en-us" } as const;

/** Words and short sentences in Latin letters. */
export const isSpeakable = (text: string) =>
  text.length <= 300 && /\p{Script=Latin}/u.test(text) && /^[\p{Script=Latin}\p{N}\p{P}\s]+$/u.test(text);

/** `/pronunciation/uk/ferry.wav` */
export async function pronunciation({ request, response, url }: Exchange) {
  // A path of another form leaves the accent empty, which ends in the 404 below.
  const [, accent = "", name = ""] = /^\/pronunciation\/(uk|us)\/([^/]+)\.wav$/.exec(url.pathname) ?? [];
  const text = decodeURIComponent(name);
  if (!Object.hasOwn(voices, accent) || !isSpeakable(text)) return void response.writeHead(404).end();
  // Lower case lets "Ferry" and "ferry" share one recording.
  const file = await recording(voices[accent as keyof typeof voices], text.toLowerCase());
  await sendFile(request, response, file, { "cache-control": "public, max-age=31536000, immutable" });
}
