/*
 * Builds the storage key of a book's file from its document, checksum and kind, and checks a given
 * reference by building the key anew and comparing.
 */
import { documentDerivedPrefix, normalizeStorageObjectKey } from "@/server/storage/object-keys";

export type EbookObjectKind = "epub" | "json" | "release";

const places = {
  epub: (checksum) => `ebook/objects/${checksum}.epub`,
  json: (checksum) => `ebook/objects/${checksum}.json`,
  release: (checksum) => `ebook/releases/${checksum}.json`,
} satisfies Record<EbookObjectKind, (checksum: string) => string>;

/** The only name under which the server may store a file of a book. */
export const ebookObjectKey = (documentId: string, checksum: string, kind: EbookObjectKind) =>
  normalizeStorageObjectKey(documentDerivedPrefix(documentId) + places[kind](checksum));

export function validateEbookObjectReference(
  documentId: string,
  reference: { objectKey: string; checksum: string },
  kind: EbookObjectKind,
) {
  // Compared whole rather than by prefix, so a key of another document, another checksum or
  // another kind fails alike.
  if (reference.objectKey !== ebookObjectKey(documentId, reference.checksum, kind)) {
    throw new Error("EPUB object reference is outside its document or checksum");
  }
}
