import { fromRange, joinIndir, parse, toRange } from "foliate-js/epubcfi.js";
import { chapterBodyCfi } from "../../records/ebook-chapter-cfi";

/** A range of a chapter as a position in the book, and the chapter's own body where a page has no text to name. */
export const cfiOf = (cfiBase: string, range?: Range) =>
  range ? joinIndir(cfiBase, fromRange(range)) : chapterBodyCfi(cfiBase);

/** Where a page begins. The space before its first word may still hang at the end of the page before. */
export function startOf(range: Range) {
  const start = range.cloneRange();
  const text = start.startContainer.nodeType === 3 ? (start.startContainer.nodeValue ?? "") : "";
  const word = text.slice(start.startOffset).search(/\S/);
  if (word > 0) start.setStart(start.startContainer, start.startOffset + word);
  start.collapse(true);
  return start;
}

/** Where a position lies in its chapter; the chapter's beginning when it leads nowhere, or to what nobody can see. */
export function rangeAt(document: Document, cfiBase: string, cfi: string): Range | 0 {
  try {
    const range = toRange(document, parse(`epubcfi(${cfi.slice(cfiBase.length)}`));
    const element =
      range.startContainer.nodeType === 1 ? range.startContainer : range.startContainer.parentNode;
    return (element as Element).getClientRects().length > 0 ? range : 0;
  } catch {
    return 0;
  }
}

/** Books hide notes that some readers show in a window of their own. Here a link to one leads to the note itself. */
export function reveal(place: Range | Element | number | null) {
  let element = place && typeof place === "object" && "closest" in place ? place : null;
  for (; element; element = element.parentElement) {
    const look = element.ownerDocument.defaultView?.getComputedStyle(element);
    if (look?.display === "none") (element as HTMLElement).style.setProperty("display", "block", "important");
  }
  return place;
}
