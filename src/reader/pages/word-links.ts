import { readHtmlText } from "./html-blocks";
import type { HtmlFragment, ReaderAnchor } from "./reader-pages";
import { wordContext } from "./word-context";

// A word goes on over an apostrophe or a hyphen, also where the apostrophe is written as a character reference.
const letters = String.raw`(?:\p{Script=Latin}\p{M}*)+`;
const apostrophe = "['’]|&(?:#39|#x27|apos|#8217|#x2019|rsquo);";
const piece = new RegExp(
  String.raw`<[^>]*>|(${letters}(?:(?:${apostrophe}|-)${letters})*)|&(?:#\d+|#x[\da-f]+|[a-z\d]+);`,
  "giu",
);
/** Their words stay as they are: a link leads elsewhere, program text is not English, and an icon's name holds text alone. */
const withoutWords = /^<(\/?)(?:a|script|style|code|pre|title)(?=[\s/>])/i;

/** The same HTML, with every word in it a link that opens its meaning. */
export function wordLinks(html: string) {
  let depth = 0;
  return html.replace(piece, (source, word?: string) => {
    if (word) {
      if (depth > 0) return source;
      const plain = word.replace(/&[^;]+;/g, (reference) => (/39|27|apos/.test(reference) ? "'" : "’"));
      return `<a href="brimvex-word:${encodeURIComponent(plain)}">${source}</a>`;
    }
    const tag = withoutWords.exec(source);
    if (tag?.[1]) depth = Math.max(0, depth - 1);
    else if (tag && !source.endsWith("/>")) depth++;
    return source;
  });
}

/**
 * Where a pressed word stands. `html` is the fragment as it is drawn, and `linkIndex` says which of its links was
 * pressed.
 */
export function pressedPlace(
  { blockId, source }: HtmlFragment,
  html: string,
  linkIndex: number,
): ReaderAnchor {
  const offset = source.start + (readHtmlText(html).links[linkIndex] ?? 0);
  return { blockId, fragmentIndex: source.fragmentIndex, offset };
}

/** The sentence around a pressed word. The page may show only a piece of it: the rest stands on the next page. */
export function pressedContext(
  { element }: Pick<HtmlFragment, "element">,
  word: string,
  { offset }: Pick<ReaderAnchor, "offset">,
) {
  return wordContext(element.text.slice(element.start, element.end), word, offset - element.start);
}
