/*
 * Sends one of the assistant's replies as bare 16-bit samples, without a WAV header. Checks,
 * lookup and charge all come before the head is written, because after that a refusal could no
 * longer set the status.
 */
import { setTimeout as wait } from "node:timers/promises";
import { zavReadSpeechInput } from "../../src/assistant/records/voice";
import { zavSpeechVoice } from "../../src/preferences/speech-voices";
import { conversationsOf, textOf } from "../rules/conversations";
import { refusal } from "../trpc";
import { chargeVoice } from "../zav/voice";
import { parseJson, readBody } from "./exchange";
import { speechPieces, spokenWords } from "./spoken-text";
import type { ZavExchange } from "./zav";

/** Half of the time that a piece plays. */
const pieceTime = 100;

/** Reads a reply aloud, as raw sound. */
export async function readAloud({ request, response, context }: ZavExchange, id: string) {
  const body = (await readBody(request)).toString();
  const input = zavReadSpeechInput.safeParse(parseJson(body));
  if (!input.success) throw refusal("BAD_REQUEST", "Name the request and one of the voices.");
  const { requestId, voice } = input.data;
  const reply = conversationsOf(context)
    .flatMap(({ messages }) => messages)
    .find((message) => message.id === id && message.role === "assistant");
  // A reply of nothing but marks, such as "***", comes out empty and is refused before it is
  // charged.
  const words = spokenWords(textOf(reply));
  if (!words) throw refusal("NOT_FOUND", "There is no such reply");
  chargeVoice(context, { kind: "synthesis", quantity: words.length, requestId });
  response.writeHead(200, { "content-type": "application/octet-stream", "cache-control": "no-store" });
  for await (const piece of speechPieces(zavSpeechVoice.options, voice, words)) {
    // Leaving the loop also ends the generator, so no further sentences are spoken for a listener
    // who has gone.
    if (response.destroyed) return;
    response.write(piece);
    // Ten pieces, two seconds of sound, go out in about one second, so the player builds up a
    // reserve.
    await wait(pieceTime);
  }
  response.end();
}
