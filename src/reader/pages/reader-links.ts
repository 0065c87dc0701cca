/** What a link in the text of a page does. */
export type ReaderLink =
  /** Opens the meaning of a word; a book's word knows its own place. */
  | { kind: "word"; word: string; cfi?: string }
  /** Goes to a sentence of a book by its number. */
  | { kind: "cue"; chapterIndex: number; cueIndex: number }
  /** Goes to a named place in another chapter. */
  | { kind: "chapter"; chapterIndex: number; anchor: string }
  | { kind: "web"; address: string };

/** Some books write "fi" and "fl" as one character. */
const readWord = (part: string) => decodeURIComponent(part).normalize("NFKC");

const forms: [RegExp, (...parts: string[]) => ReaderLink][] = [
  [/^brimvex-word:(.+)$/, (word) => ({ kind: "word", word: readWord(word) })],
  [
    /^brimvex-ebook-word:([^:]+):(.+)$/,
    (word, cfi) => ({ kind: "word", word: readWord(word), cfi: decodeURIComponent(cfi) }),
  ],
  [
    /^brimvex-ebook:(\d+):(\d+)$/,
    (chapter, cue) => ({ kind: "cue", chapterIndex: Number(chapter), cueIndex: Number(cue) }),
  ],
  [
    /^brimvex-ebook-href:(\d+):(.*)$/,
    (chapter, anchor) => ({
      kind: "chapter",
      chapterIndex: Number(chapter),
      anchor: decodeURIComponent(anchor),
    }),
  ],
  [/^(https?:\/\/.+)$/i, (address) => ({ kind: "web", address })],
];

/** Links that look like the text around them: words that open their meaning, and addresses that open nothing here. */
export const plainLinks = /^(?!https?:\/\/|brimvex-ebook(?:-href)?:)/i;

/** Nothing for any other address: a text from outside could name whatever the device knows how to open. */
export function readReaderLink(href: string): ReaderLink | undefined {
  for (const [form, read] of forms) {
    const parts = form.exec(href);
    if (!parts) continue;
    try {
      return read(...parts.slice(1));
    } catch {
      // A broken escape names no place.
      return undefined;
    }
  }
  return undefined;
}
