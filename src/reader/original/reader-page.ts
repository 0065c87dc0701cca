import { randomUUID } from "expo-crypto";
import { foliateRevision } from "../records/ebook-records";
import { originalReaderHtml } from "./page-html";

/** The page for one opening of a book. Its script is loaded when the first book needs it. */
export async function createReaderPage() {
  const { originalReaderBundle, originalReaderRevision } = await import("./page-bundle");
  // Places in books are counted as this revision counts them.
  if (originalReaderRevision !== foliateRevision) {
    throw new Error("Original reader bundle revision is stale");
  }
  return originalReaderHtml(originalReaderBundle, randomUUID().replaceAll("-", ""));
}
