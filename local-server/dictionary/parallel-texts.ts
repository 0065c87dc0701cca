/*
 * Finds Chinese translations for English text by looking sentences up in the sample material. On
 * the first lookup, subtitles, documents and books are merged into one map from normalised
 * sentence to translation, which then stays for the life of the process. A passage is tried whole
 * first and then sentence by sentence.
 */
import { readFileSync } from "node:fs";
import path from "node:path";
import { parseSubtitleText, type SubtitleCue } from "../../src/model/subtitles";
import { materialFolder, readMaterial, readMaterialJson } from "../records/material-manifest";

const subtitles = new Map<string, SubtitleCue[]>();

/** The lines of a subtitle file of the sample material. */
export function cuesOf(file: string) {
  // Each file is parsed once and callers share the same array, so they must not change it.
  const known =
    subtitles.get(file) ?? parseSubtitleText(readFileSync(path.join(materialFolder, file), "utf8"));
  subtitles.set(file, known);
  return known;
}

/**
 * Makes typographic variants meet: “Don’t  run” and "don't run" in straight quotes get the same
 * key.
 */
const sentenceKey = (text: string) =>
  text.replace(/[‘’]/g, "'").replace(/[“”]/g, '"').replace(/\s+/g, " ").trim().toLowerCase();

type Parallel = { text: string; translation: string };

function readParallelTexts() {
  const { episodes, documents, books } = readMaterial();
  const spoken = episodes.flatMap((episode) => {
    const { english, chinese } = episode.subtitles;
    if (!english || !chinese) return [];
    const translations = cuesOf(chinese);
    // Lines are paired by position alone, so both files need the same cues in the same order.
    return cuesOf(english).map(({ text }, index) => ({ text, translation: translations[index]?.text ?? "" }));
  });
  const parts = [
    ...documents.flatMap(({ file }) => readMaterialJson(file).sections),
    ...books.flatMap(({ translation }) => readMaterialJson(translation).chapters),
  ] as { title: string; titleTranslation: string; paragraphs: Parallel[][] }[];
  const written = parts.flatMap(({ title, titleTranslation, paragraphs }) => [
    { text: title, translation: titleTranslation },
    ...paragraphs.flat(),
  ]);
  // For a sentence that occurs twice the later entry wins, so subtitles go before written texts.
  return new Map([...written, ...spoken].map(({ text, translation }) => [sentenceKey(text), translation]));
}
let translations: Map<string, string> | undefined;

/** The sentences of a passage with their translations, as far as the sample material has them. */
export function knownSentences(passage: string): { text: string; translation: string | undefined }[] {
  translations ??= readParallelTexts();
  const whole = translations.get(sentenceKey(passage));
  if (whole) return [{ text: passage, translation: whole }];
  // Splits at white space after a closing mark, with or without a quote: "Go! It is 3.5 miles."
  // gives two sentences, as no space follows the point in 3.5.
  return passage
    .split(/(?<=[.!?…]["”’']?)\s+/)
    .filter(Boolean)
    .map((text) => ({ text, translation: translations?.get(sentenceKey(text)) }));
}

/** The Chinese of a passage, when every sentence of it is known. */
export function knownTranslation(passage: string) {
  const sentences = knownSentences(passage);
  const all = sentences.flatMap(({ translation }) => translation ?? []);
  // One unknown sentence is enough for undefined: two translations for three sentences would pass
  // off a part as the whole.
  return all.length > 0 && all.length === sentences.length ? all.join("") : undefined;
}
