/*
 * Gets the British and American sound of each word from worker threads and rewrites it as
 * dictionaries do. The words are cut into lists, each list becomes one job per accent, and a few
 * loops share the jobs. Results are matched to words by position alone, so order and length must
 * hold from end to end.
 */
import { availableParallelism } from "node:os";
import path from "node:path";
import { Worker } from "node:worker_threads";

/** The speech program puts the stress mark before the vowel; dictionaries put it before the syllable. */
const onset = "(?:s?[ptk][ɹlwj]?|[bdɡ][ɹlwj]?|[fθ][ɹlwj]?|tʃ|dʒ|s[mnlwfj]?|ʃɹ?|[mnhv]j?|[ðzʒɹlwj])";
/**
 * Swaps an onset and the mark after it: "əbˈaʊt" becomes "əˈbaʊt".
 */
const stressed = new RegExp(`(${onset})([ˈˌ])`, "g");

function dictionaryPhonetic(spoken: string) {
  const syllables = spoken.replace(stressed, "$2$1").replaceAll("ɹ", "r");
  const vowels = syllables.match(/[aeiouæɑɒɔəɚɛɜɪʊʌᵻɐ]+/g) ?? [];
  // A single group of vowels is taken as one syllable, which needs no stress mark: "ˈkæt" becomes
  // "kæt".
  return vowels.length > 1 || syllables.includes(" ") ? syllables : syllables.replace(/[ˈˌ]/g, "");
}

const wordsAtOnce = 1500;

const speak = (words: string[], voice: string) =>
  new Promise<string[]>((resolve, reject) => {
    const worker = new Worker(path.join(__dirname, "phonetics-worker.mjs"), { workerData: { words, voice } });
    worker.once("message", (spoken: string[]) =>
      spoken.length === words.length
        ? resolve(spoken)
        : reject(new Error(`The speech program gave ${spoken.length} phonetics for ${words.length} words.`)),
    );
    worker.once("error", reject);
  });

/** How the words sound in both accents, in the letters of the phonetic alphabet. */
export async function phonetics(words: string[]) {
  const lists = Array.from({ length: Math.ceil(words.length / wordsAtOnce) }, (_, index) =>
    words.slice(index * wordsAtOnce, (index + 1) * wordsAtOnce),
  );
  const jobs = ["en-gb", "en-us"].flatMap((voice) => lists.map((list) => ({ voice, list })));
  const results: string[][] = [];
  let next = 0;
  const work = async () => {
    for (let job = jobs[next]; job; job = jobs[next]) {
      // No await lies between reading the job and raising `next`, so no two loops take the same
      // one.
      const place = next++;
      results[place] = await speak(job.list, job.voice);
    }
  };
  await Promise.all(Array.from({ length: Math.min(8, availableParallelism()) }, work));
  const spoken = results.flat().map((text) => dictionaryPhonetic(text.trim()));
  // All British lists come before the American ones, so with 3200 words the American sound of word
  // 0 is at 3200.
  return words.map((_, index) => ({
    phoneticUk: spoken[index] ?? "",
    phoneticUs: spoken[words.length + index] ?? "",
  }));
}
