/*
 * Finds given words and sentences in the subtitles of the first four catalogue episodes, so that
 * sample notes point at real lines with real times. Both exported functions search the same flat
 * list of lines in episode order and take the first hit. Whatever is not found is dropped without
 * an error.
 */
import { type ContextMeaning, meaningInContext } from "../dictionary/context-meaning";
import { cuesOf } from "../dictionary/parallel-texts";
import type { Catalogue, Episode } from "./catalogue";

/** As they stand in the sample episodes. */
const words =
  "harbour, ferry, passengers, bakery, loaves, under the weather, cliffs, sheep, mirror, kettle, lighthouse, homework, " +
  "keeps an eye on, running late, visitor, sooner or later, medicine, neighbour, cupboard, onions, ran out of, recipe, " +
  "a piece of cake, make up your mind, potatoes, toast, tasted, bowl, market, heavy, suitcase, bow ties, by mistake, " +
  "handle, muddy, hammer, towel, dinosaur, choir, stage, panic, recognise, after all, concert, lend, furious, sloped, " +
  "gently, queue, parrot, whistle, comes at a price, trace, guess, landscape, experiment, landmarks, crooked, foolish, " +
  "turned up, out of breath, tune";
/** How these sentences begin. */
const sentences = [
  "There is only one bus",
  "It is just wide enough",
  "It often does",
  "Sooner or later, she",
  "But it has never been",
  "When I moved into",
  "It was only carrots",
  "He laughed so hard",
  "I flew in from",
  "The trouble is",
  "It's the least I can do",
  "Then something odd",
  "A map that talks",
  "A mistake, after all",
  "People love giving",
];

export type Line = { episode: Episode; text: string; startTime: number; endTime: number };

/**
 * Turns milliseconds into seconds, so a cue at 2,500 starts at 2.5, and a missing time counts as
 * 0. An episode without English subtitles adds no lines but still takes one of the four places.
 */
function linesOf({ episodes }: Catalogue): Line[] {
  return episodes.slice(0, 4).flatMap((episode) =>
    episode.subtitles.english
      ? cuesOf(episode.subtitles.english).map(({ text, startMs, endMs }) => ({
          episode,
          text,
          startTime: (startMs ?? 0) / 1000,
          endTime: (endMs ?? 0) / 1000,
        }))
      : [],
  );
}

export type SampleWord = { id: string; word: string; line: Line; meaning: ContextMeaning };

/** Words and phrases of the sample episodes with what they mean there; their ids stay the same. */
export function sampleWords(catalogue: Catalogue): SampleWord[] {
  const lines = linesOf(catalogue);
  return words.split(", ").flatMap((word, index) => {
    // The line is lowered but the word is not, so entries in the list must be in lower case. Parts
    // of words count: "passenger" would be found in "passengers".
    const line = lines.find(({ text }) => text.toLowerCase().includes(word));
    const meaning = line && meaningInContext(word, line.text, "zh-Hans");
    // The id is the place in the word list, not among the hits. Should "ferry" drop out,
    // "passengers" still has id 3; new words therefore belong at the end.
    return meaning ? [{ id: String(index + 1), word, line, meaning }] : [];
  });
}

/**
 * Matches with regard to case and anywhere in the line. Two beginnings found in one line would
 * give that line twice.
 */
export function sampleSentences(catalogue: Catalogue) {
  const lines = linesOf(catalogue);
  return sentences.flatMap((beginning) => lines.find(({ text }) => text.includes(beginning)) ?? []);
}
