/*
 * Reads text out of a chapter's document for the app. `shownText` walks the nodes that a page's
 * range touches and gathers an excerpt and word names, counting from the length of the text before
 * the range. `selectedSentence` joins the text of the block around a selection and has
 * `wordContext` pick the sentence at the selection's position. Both leave the book's document as
 * it is, and both take soft hyphens out of the text they return.
 */
import { cutText } from "@/model/cut-text";
import { softHyphen, withoutSoftHyphens } from "@/model/soft-hyphens";
import { learningWord } from "@/study/activity/word-count";
import { wordContext } from "../../pages/word-context";

const longestExcerpt = 8_000;
const mostWordKeys = 1_000;

const blocks =
  "address,article,aside,blockquote,br,dd,div,dl,dt,figcaption,figure,h1,h2,h3,h4,h5,h6,hr,li,p,pre,section,td,th,tr";

// By number: the documents of a book have classes of their own.
const isElement = (node: Node): node is Element => node.nodeType === 1;
/**
 * Type 4 is a CDATA section, which XHTML chapters can hold; its text counts like any other.
 */
const isText = ({ nodeType }: Node) => nodeType === 3 || nodeType === 4;

/** How much text the chapter has before a range. */
function textBefore({ startContainer, startOffset }: Range, document: Document) {
  // Raw text, with soft hyphens and line breaks of the source counted, just as `shownText`
  // advances its offset. Counting differently in one of the two would change a word's name from
  // page to page.
  const before = document.createRange();
  before.selectNodeContents(document.body);
  before.setEnd(startContainer, startOffset);
  return before.toString().length;
}

/** What a page shows: its text, and a name for each of its words that stays the same however the pages fall. */
export function shownText(range: Range, chapter: number) {
  const { startContainer, commonAncestorContainer: common } = range;
  const document = startContainer.ownerDocument as Document;
  // `nextNode` does not return the root itself, so a range inside a single text node has to be
  // walked from its parent.
  const walker = document.createTreeWalker(isElement(common) ? common : (common.parentNode as Node));
  const wordKeys: string[] = [];
  let offset = textBefore(range, document);
  let text = "";
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    if (!range.intersectsNode(node)) continue;
    // The space keeps blocks apart in the excerpt. It is not added to `offset`, which counts the
    // chapter's own text.
    if (isElement(node)) text += node.matches(blocks) ? " " : "";
    else if (isText(node)) {
      const start = node === startContainer ? range.startOffset : 0;
      const end = node === range.endContainer ? range.endOffset : undefined;
      const shown = node.nodeValue?.slice(start, end) ?? "";
      // Names are made from the chapter and the offset in it. With "One", "Two " and a "three"
      // that has a soft hyphen after "th", chapter 4 gives 4:0, 4:3 and 4:7; "ree" at 4:10 follows
      // the hyphen and is passed over as the rest of a word.
      for (const { index } of shown.matchAll(learningWord))
        if (shown[index - 1] !== softHyphen) wordKeys.push(`${chapter}:${offset + index}`);
      offset += shown.length;
      text += shown;
    }
  }
  return {
    excerpt: cutText(withoutSoftHyphens(text).replace(/\s+/g, " ").trim(), longestExcerpt),
    wordKeys: wordKeys.slice(0, mostWordKeys),
  };
}

function textBetween(document: Document, set: (range: Range) => void) {
  const range = document.createRange();
  set(range);
  // A copy, so that replacing line breaks does not touch the page.
  const copy = range.cloneContents();
  for (const lineBreak of copy.querySelectorAll("br")) lineBreak.replaceWith(" ");
  return withoutSoftHyphens(copy.textContent ?? "");
}

/** The sentence that a selection stands in; nothing for one that reaches beyond it. */
export function selectedSentence({ startContainer: start, startOffset }: Range, selected: string) {
  const element = isElement(start) ? start : start.parentElement;
  // Text outside all listed blocks falls back to the element that it stands in.
  const block = element?.closest(blocks) ?? element;
  const document = start.ownerDocument;
  if (!block || !document) return undefined;
  // Cutting the block at the selection's start makes the length of the first half the selection's
  // position in the joined text.
  const before = textBetween(document, (range) => {
    range.setStart(block, 0);
    range.setEnd(start, startOffset);
  });
  const after = textBetween(document, (range) => {
    range.setStart(start, startOffset);
    range.setEnd(block, block.childNodes.length);
  });
  // Space at the start of a selection is skipped, and `$` keeps `search` from giving -1. For "
  // ran" in "They ran too! Who ran?" that is 17 + 1 = 18, the second "ran".
  const sentence = wordContext(before + after, selected, before.length + after.search(/\S|$/));
  return sentence.includes(selected.replace(/\s+/g, " ")) ? sentence : undefined;
}
