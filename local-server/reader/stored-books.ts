import { readFileSync } from "node:fs";
import path from "node:path";
import { ebookObjectKey } from "../../src/reader/records/ebook-objects";
import { knownTranslation } from "../dictionary/parallel-texts";
import type { LibraryDocument } from "../records/catalogue";
import { materialFolder, readMaterial } from "../records/material-manifest";
import { type BookObject, type MadeBook, makeBook } from "./book-maker";

/** By file: all documents that show the same book share what was made of it. */
const made = new Map<string, Promise<MadeBook>>();

/** What the app reads of a book, made when it is first asked for; nothing for a document that is no book. */
export function storedBook({ material }: LibraryDocument): Promise<MadeBook> | undefined {
  const file = material?.endsWith(".epub")
    ? material
    : readMaterial().books.find(({ id }) => id === material)?.file;
  if (!file) return undefined;
  const known = made.get(file);
  if (known) return known;
  const fresh = makeBook(readFileSync(path.resolve(materialFolder, file)), [
    { targetLanguage: "chinese", translate: knownTranslation },
  ]);
  made.set(file, fresh);
  return fresh;
}

/** A record of a book under the name that the document gives it. */
export const storedBookKey = (documentId: string, { checksum }: BookObject, kind: "epub" | "json" = "json") =>
  ebookObjectKey(documentId, checksum, kind);

/** One record by its name, for whoever holds a signed address of it. */
export async function storedBookObject(documents: readonly LibraryDocument[], name: string) {
  const [, id, checksum] =
    /^document-derived\/(doc_[a-z0-9]+)\/ebook\/objects\/([0-9a-f]{64})\./.exec(name) ?? [];
  const document = documents.find((item) => item.id === id);
  const book = document && (await storedBook(document));
  if (!book) return undefined;
  const objects = [
    book.package,
    ...book.chapters.flatMap(({ cues, translations }) => [cues, ...translations.values()]),
  ];
  return objects.find((object) => object.checksum === checksum)?.body;
}
