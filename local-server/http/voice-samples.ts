/*
 * Speaks one fixed sentence in the voice that the path names, and answers 404 for a name outside
 * `zavSpeechVoice`.
 */
import { zavSpeechVoice } from "../../src/preferences/speech-voices";
import type { Exchange } from "./exchange";
import { sendFile } from "./send-file";
import { recording } from "./speech";
import { programVoice } from "./spoken-text";

const text = "Hello! I will read your answers aloud.";

/** `/voice-samples/longanyang.mp3`; what comes is a WAV file, which players recognise by themselves. */
export async function voiceSamples({ request, response, url }: Exchange) {
  const name = url.pathname.slice("/voice-samples/".length).replace(/\.mp3$/, "");
  const { data: voice } = zavSpeechVoice.safeParse(name);
  if (!voice) return void response.writeHead(404).end();
  // The voice's place in the options picks the program's voice: the second, at index 1, becomes
  // "en-gb+m2".
  await sendFile(request, response, await recording(programVoice(zavSpeechVoice.options, voice, text), text));
}
