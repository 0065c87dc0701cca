import { existsSync, readFileSync } from "node:fs";
import path from "node:path";

export const materialFolder = path.join(__dirname, "..", "material");

export type MaterialEntry = {
  id: string;
  title: string;
  titleTranslation: string;
  description: string;
  author: string;
  level: string;
  tags: string[];
  wordCount: number;
  cover: string;
};

/** The sample material. Its files are named relative to the material folder. */
export type Material = {
  episodes: (MaterialEntry & {
    type: "video" | "audio";
    subtitle: string;
    durationSeconds: number;
    file: string;
    subtitles: Record<string, string>;
  })[];
  /** `file` holds the text in sections, sentence by sentence with translations. */
  documents: (MaterialEntry & {
    type: "document" | "article" | "web_page" | "pasted_text";
    format: string;
    file: string;
  })[];
  /** `translation` holds the same for the chapters of the EPUB. */
  books: (MaterialEntry & { file: string; translation: string })[];
};

export const readMaterialJson = (file: string) =>
  JSON.parse(readFileSync(path.join(materialFolder, file), "utf8"));

export const readMaterial = (): Material =>
  existsSync(path.join(materialFolder, "material.json"))
    ? readMaterialJson("material.json")
    : { episodes: [], documents: [], books: [] };
