// Not run by the app: how the server finds out when each sentence is heard.

import { z } from "zod";
import type { EbookAudioSentence } from "./ebook-audio-paragraphs";

/** When one sentence is heard in its audio file, in seconds. */
export const ebookAudioTiming = z.object({
  cueKey: z.string(),
  cfi: z.string(),
  start: z.number().min(0),
  end: z.number().positive(),
});
export type EbookAudioTiming = z.infer<typeof ebookAudioTiming>;

/** When the character at this place of the text is spoken. */
export type CharacterTiming = { index: number; start: number; end: number };

/** Providers round the times of characters and of files apart from each other. */
const tolerance = 0.05;
const letterOrNumber = /^[\p{L}\p{N}]$/u;

/** Finds each sentence in the audio of its paragraph. */
export function ebookAudioSentenceTimings(
  text: string,
  sentences: readonly EbookAudioSentence[],
  alignment: readonly CharacterTiming[],
  duration: number,
): EbookAudioTiming[] {
  const latest = duration + tolerance;
  const isSound = ({ index, start, end }: CharacterTiming) =>
    Number.isInteger(index) &&
    index >= 0 &&
    index < text.length &&
    start >= 0 &&
    end > start &&
    end <= latest;
  if (!(Number.isFinite(duration) && duration > 0 && alignment.every(isSound)))
    throw new Error("Invalid audio character alignment");

  let previousEnd = 0;
  return sentences.map(({ cueKey, cfi, startOffset, endOffset }) => {
    const spoken = alignment.filter(
      ({ index }) => index >= startOffset && index < endOffset && letterOrNumber.test(text[index] ?? ""),
    );
    if (spoken.length === 0) throw new Error("Audio sentence has no aligned characters");
    const start = spoken.reduce((least, timing) => Math.min(least, timing.start), Number.POSITIVE_INFINITY);
    const end = spoken.reduce((most, timing) => Math.max(most, timing.end), 0);
    if (start < previousEnd - tolerance) throw new Error("Invalid audio sentence alignment");
    previousEnd = end;
    return { cueKey, cfi, start, end };
  });
}
