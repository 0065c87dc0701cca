/*
 * Turns the source texts into what a reader opens: documents as JSON, books as EPUB with their
 * translations beside them, and a cover for each entry. Text goes through `readPrinted` before it
 * is written, and pictures are drawn on canvases in a browser that stays open for a whole batch.
 */
import { chapterPath, makeEpub } from "./book";
import { openCanvas, withBrowser } from "./browser";
import { books, documents, episodes } from "./catalogue";
import { bookCoverSize, coverSize, drawBookCover, drawCover } from "./covers";
import { checkSentences, countWords, readParallelText, withPrintedQuotes } from "./parallel-text";
import { json, writeMaterial } from "./tools";
import { chapterPictures, vignetteSize } from "./vignettes";

const jpeg = { type: "jpeg", quality: 86 } as const;

/**
 * The quotation marks are curled before the check, so that sentences are tested in the very form
 * that readers will cut.
 */
function readPrinted(slug: string) {
  const sections = withPrintedQuotes(readParallelText(slug));
  checkSentences(slug, sections);
  return sections;
}

export function makeDocuments() {
  for (const { slug, title, titleTranslation } of documents) {
    const sections = readPrinted(slug);
    writeMaterial(`documents/${slug}.json`, json({ title, titleTranslation, sections }));
    console.log(`${slug}: ${countWords(sections)} words`);
  }
}

export const makeCovers = () =>
  withBrowser(async (browser) => {
    // One canvas serves all these covers, one after another. Book covers have a size of their own
    // and are made in `makeBooks`.
    const draw = await openCanvas(browser, coverSize);
    for (const { slug } of [...episodes, ...documents])
      writeMaterial(`covers/${slug}.jpg`, await draw(drawCover(slug), jpeg));
  });

export const makeBooks = () =>
  withBrowser(async (browser) => {
    const drawCoverPage = await openCanvas(browser, bookCoverSize);
    const drawPicture = await openCanvas(browser, vignetteSize);
    for (const book of books) {
      const sections = readPrinted(book.slug);
      const cover = await drawCoverPage(drawBookCover(book.coverTitle, book.author.toUpperCase()), jpeg);
      const chapters = [];
      for (const { draw, alt } of chapterPictures)
        chapters.push({ bytes: await drawPicture(draw(), jpeg), alt });
      writeMaterial(`covers/${book.slug}.jpg`, cover);
      writeMaterial(`books/${book.slug}.epub`, makeEpub(book, sections, { cover, chapters }));
      // Ties each translated section to its chapter in the EPUB by position, so both must be built
      // from the same sections in the same order.
      const translated = sections.map((section, index) => ({ file: chapterPath(index), ...section }));
      writeMaterial(`books/${book.slug}.json`, json({ chapters: translated }));
      console.log(`${book.slug}: ${countWords(sections)} words`);
    }
  });
