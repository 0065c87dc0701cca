import { readFile } from "node:fs/promises";
import { zavVoiceLimits } from "../../src/assistant/records/voice";
import { recording } from "./speech";

const headerLength = 44;
const programRate = 22_050;
const { outputSampleRate } = zavVoiceLimits;

/** Fits the program's recordings to the rate that the app plays: whole numbers of 16 bits. */
function resampled(wav: Buffer) {
  const sampleAt = (index: number) => wav.readInt16LE(Math.min(headerLength + index * 2, wav.length - 2));
  const sound = Buffer.alloc(
    2 * Math.floor((((wav.length - headerLength) / 2) * outputSampleRate) / programRate),
  );
  for (let index = 0; index < sound.length / 2; index++) {
    const place = (index * programRate) / outputSampleRate;
    const before = Math.floor(place);
    const [first, second] = [sampleAt(before), sampleAt(before + 1)];
    sound.writeInt16LE(Math.round(first + (second - first) * (place - before)), index * 2);
  }
  return sound;
}

/** What is read aloud of a reply: no marks, no addresses, no tables' lines. */
export const spokenWords = (markdown: string) =>
  markdown
    .replace(/\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replace(/^[\s|:-]+$/gm, "")
    .replace(/[*#>`|_]+/g, " ")
    .replace(/[^\S\n]+/g, " ")
    .trim();

/** The speech program has few voices; each of the assistant's gets a shade of its own. */
export const programVoice = (voices: readonly string[], voice: string, text: string) =>
  `${/\p{Script=Han}/u.test(text) ? "cmn" : "en-gb"}+${voices.indexOf(voice) % 2 ? "m" : "f"}${1 + (voices.indexOf(voice) % 4)}`;

/** A fifth of a second. */
export const pieceLength = 2 * (outputSampleRate / 5);

/** The sound of a text, sentence by sentence, so that it begins soon. */
export async function* speechPieces(voices: readonly string[], voice: string, text: string) {
  for (const sentence of text.split(/(?<=[.!?。！？])\s*|\n+/).filter((part) => /[\p{L}\p{N}]/u.test(part))) {
    const sound = resampled(await readFile(await recording(programVoice(voices, voice, sentence), sentence)));
    for (let from = 0; from < sound.length; from += pieceLength)
      yield sound.subarray(from, from + pieceLength);
  }
}
