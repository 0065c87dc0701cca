/*
 * Walks the text of a chapter beside the places of its sentences and gathers what they leave out
 * into listings. Both run in document order, so one cursor over the places, `next`, is enough and
 * it never moves back. Text joins the latest listing while it stays in the same container and
 * between the same sentences; otherwise it opens a new one. A list of source offsets grows in step
 * with the text, so that a shown character can be led back to the document.
 */
import type { MobileEbookListing } from "@/reader/records/reader-data";
import { type EbookChapterSource, EbookCuePlace, requireCuePlaces } from "./ebook-chapter-source";
import { type EbookNode, isEbookText } from "./ebook-source";
import { isEbookBlock } from "./ebook-text-runs";

export type EbookListing = Omit<MobileEbookListing, "key" | "at" | "locator"> & { place: EbookCuePlace };

const unseen = new Set("script style svg audio video rt rp annotation annotation-xml".split(" "));

const tagOf = ({ name }: EbookNode): EbookListing["tag"] =>
  name === "pre" ? "pre" : /^h\d$/.test(name) ? "h2" : "p";

/** The texts of a chapter that no sentence covers: programs, and headings, terms and cells of mere code or a formula. */
export function mapEbookListings(chapterSource: EbookChapterSource): EbookListing[] {
  const places = requireCuePlaces(chapterSource, "EPUB listing positions do not match canonical cues");
  const { body, text: source } = chapterSource.source;
  const found: (Omit<EbookListing, "place"> & { container: EbookNode; characters: number[] })[] = [];
  let next = 0;

  // A text node that overlaps a sentence is dropped whole. `next - 1` is the last sentence before
  // the text: -1 ahead of the first one, 1 between the second and the third.
  function add({ start, end }: EbookNode, container: EbookNode, isCode: boolean) {
    while (next < places.length && (places[next]?.end ?? 0) <= start) next++;
    if ((places[next]?.start ?? Number.POSITIVE_INFINITY) < end) return;
    let listing = found.at(-1);
    if (listing?.container !== container || listing.afterCueIndex !== next - 1) {
      // Blank text opens no listing, though it can still add space to one that is open.
      if (!source.slice(start, end).trim()) return;
      const tag = tagOf(container);
      listing = { afterCueIndex: next - 1, tag, isCode, text: "", container, characters: [] };
      found.push(listing);
    }
    for (let at = start; at < end; at++) {
      const isSpace = listing.tag !== "pre" && /\s/.test(source.charAt(at));
      // An empty text matches too, so leading space is dropped. Outside of `pre`, " a  b" from
      // offset 10 becomes "a b" with the characters 11, 12 and 14.
      if (isSpace && /(^|\s)$/.test(listing.text)) continue;
      listing.text += isSpace ? " " : source.charAt(at);
      listing.characters.push(at);
    }
  }
  function walk(element: EbookNode, container: EbookNode, isCode: boolean) {
    for (const child of element.childNodes) {
      if (isEbookText(child)) add(child, container, isCode);
      else if (!unseen.has(child.name)) {
        const isPre = child.name === "pre";
        walk(
          child,
          isPre || isEbookBlock(child) ? child : container,
          isCode || isPre || child.name === "code",
        );
      }
    }
  }
  walk(body, body, false);
  return found.map(({ container: _, characters, text, ...listing }) => {
    // Text and offsets must lose the same number of characters at the front, or the place would
    // point beside the shown text.
    const start = text.length - text.trimStart().length;
    const shown = characters.slice(start, start + text.trim().length);
    const place = new EbookCuePlace(shown[0] ?? 0, (shown.at(-1) ?? 0) + 1, shown);
    return { ...listing, text: text.trim(), place };
  });
}
