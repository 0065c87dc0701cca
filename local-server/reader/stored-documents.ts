import { readFileSync } from "node:fs";
import path from "node:path";
import { knownTranslation } from "../dictionary/parallel-texts";
import type { LibraryDocument } from "../records/catalogue";
import { materialFolder, readMaterial, readMaterialJson } from "../records/material-manifest";
import type { World } from "../world";
import { type MadeDocument, makeDocument } from "./document-maker";

type SampleSections = { title: string; paragraphs: { text: string }[][] }[];

const escapeMarkdown = (text: string) => text.replace(/[\\`*_[\]<>#&~|]/g, "\\$&");

const sampleMarkdown = (sections: SampleSections) =>
  sections
    .flatMap(({ title, paragraphs }) => [
      `# ${escapeMarkdown(title)}`,
      ...paragraphs.map((lines) => lines.map(({ text }) => escapeMarkdown(text)).join(" ")),
    ])
    .join("\n\n");

/** Texts come from anywhere: with a mark of their encoding in front, or in that of an old editor. */
export function readText(bytes: Uint8Array) {
  const mark = Buffer.from(bytes.subarray(0, 2)).toString("hex");
  if (mark === "fffe") return new TextDecoder("utf-16le").decode(bytes);
  if (mark === "feff") return new TextDecoder("utf-16be").decode(bytes);
  // A picture that is called a text.
  if (bytes.includes(0)) return "";
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder("windows-1252").decode(bytes);
  }
}

function markdownOf({ material }: LibraryDocument) {
  if (material?.endsWith(".md")) return readText(readFileSync(path.join(materialFolder, material)));
  const sample = readMaterial().documents.find(({ id }) => id === material);
  return sample && sampleMarkdown(readMaterialJson(sample.file).sections);
}

const made = new Map<string, MadeDocument>();

/** The records of a text document, made when they are first asked for; nothing for one without a text. */
export function storedDocument(document: LibraryDocument, origin: string): MadeDocument | undefined {
  // Pictures have full addresses, so a text read through another name of this server is another text.
  const key = `${origin} ${document.id} ${document.material} ${document.updatedAt}`;
  const known = made.get(key);
  if (known) return known;
  const markdown = markdownOf(document);
  if (!markdown) return undefined;
  const fresh = makeDocument({
    documentId: document.id,
    markdown,
    language: document.language,
    pictureAddress: (source) => (source.startsWith("covers/") ? `${origin}/${source}` : undefined),
    targetLanguages: ["chinese"],
    translate: knownTranslation,
  });
  made.set(key, fresh);
  return fresh;
}

/** One stored record by its key, for whoever holds a signed address of it. */
export function storedDocumentObject({ catalogue, ownMaterial }: World, name: string, origin: string) {
  const [, id] = /^document-derived\/(doc_[a-z0-9]+)\/(?:source|cues|translations)\//.exec(name) ?? [];
  const document = [...catalogue.documents, ...ownMaterial.documents].find((item) => item.id === id);
  return document && storedDocument(document, origin)?.objects.get(name);
}
