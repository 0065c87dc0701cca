/*
 * Gathers the catalogue's episodes, documents and books into one list and writes it as
 * material.json. Titles and tags come from the catalogue, word counts from the source texts and
 * durations from the recordings themselves. The recordings must therefore exist before this runs,
 * while the other paths are only built from the slugs and not checked.
 */
import path from "node:path";
import { books, documents, type Entry, episodes } from "./catalogue";
import { countWords, readParallelText } from "./parallel-text";
import { json, materialFolder, run, writeMaterial } from "./tools";

/**
 * The options make ffprobe print the bare number of seconds, which is rounded to hundredths:
 * 83.4567 becomes 83.46.
 */
function secondsOf(file: string) {
  const entry = ["-v", "error", "-show_entries", "format=duration", "-of", "csv=p=0"];
  return Math.round(Number(run("ffprobe", [...entry, path.join(materialFolder, file)])) * 100) / 100;
}

/**
 * The slug leads to both the text and the cover, so an entry without a readable text stops the
 * whole list.
 */
const shared = (entry: Entry) => ({
  id: entry.id,
  title: entry.title,
  titleTranslation: entry.titleTranslation,
  description: entry.description,
  author: entry.author,
  level: entry.level,
  tags: entry.tags,
  language: "en",
  wordCount: countWords(readParallelText(entry.slug)),
  cover: `covers/${entry.slug}.jpg`,
});

/** The list by which the local server finds the material; all paths start at its folder. */
export function writeManifest() {
  const list = {
    episodes: episodes.map((episode) => {
      const { slug, type, subtitle } = episode;
      const file = `episodes/${slug}.${type === "video" ? "mp4" : "mp3"}`;
      const subtitles = { english: `episodes/${slug}.en.srt`, chinese: `episodes/${slug}.zh-CN.srt` };
      return { ...shared(episode), type, subtitle, durationSeconds: secondsOf(file), file, subtitles };
    }),
    documents: documents.map((document) => ({
      ...shared(document),
      type: document.type,
      format: document.format,
      file: `documents/${document.slug}.json`,
    })),
    books: books.map((book) => ({
      ...shared(book),
      file: `books/${book.slug}.epub`,
      translation: `books/${book.slug}.json`,
    })),
  };
  writeMaterial("material.json", json(list));
}
