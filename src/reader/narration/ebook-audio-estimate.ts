// Not run by the app: what the server charges for reading a book aloud.

import { speechCreditCost } from "@/server/credits/credits-accounting";
import { characterCount } from "./ebook-audio-paragraphs";
import { ebookAudioConfig } from "./ebook-audio-voices";

/** The lengths of a chapter's paragraphs in characters. */
export type EbookAudioStatistics = { spineIndex: number; characters: readonly number[] };

/** A paragraph that has its audio or is about to get it. */
type ExistingParagraph = { spineIndex: number; index: number; audioSaved: boolean; active: boolean };

const costOf = (characters: number) => speechCreditCost("synthesis", characters, ebookAudioConfig.rate);

export const ebookAudioCost = (text: string) => costOf(characterCount(text));

/** The price of narrating chapters. What is narrated or under way is not paid for again. */
export function ebookAudioEstimate(
  statistics: readonly EbookAudioStatistics[],
  chapters: readonly number[],
  existing: readonly ExistingParagraph[],
) {
  const keyOf = (spineIndex: number, index: number) => `${spineIndex}:${index}`;
  const done = new Set(
    existing
      .filter(({ audioSaved, active }) => audioSaved || active)
      .map(({ spineIndex, index }) => keyOf(spineIndex, index)),
  );
  const estimate = { amount: 0, characters: 0, paragraphs: 0 };
  for (const chapter of new Set(chapters)) {
    const lengths = statistics.find(({ spineIndex }) => spineIndex === chapter)?.characters;
    if (!lengths) throw new Error("Missing ebook audio statistics");
    estimate.paragraphs += lengths.length;
    for (const [index, characters] of lengths.entries()) {
      if (done.has(keyOf(chapter, index))) continue;
      estimate.characters += characters;
      estimate.amount += costOf(characters);
    }
  }
  return estimate;
}
