import { type ZavPosition, zavExcerptLength } from "@/assistant/records/positions";
import { cutText } from "@/model/cut-text";
import { ebookPageLocator } from "./books/ebook-place";
import type { ReaderFragment, ReaderPage } from "./pages/reader-pages";
import type { ReaderSelection } from "./reader-selection";

/** A page begins with its first passage, and not with a heading above that. */
function leadingText(page: ReaderPage | undefined) {
  const passages = page?.fragments.filter((fragment) => fragment.kind === "html" && fragment.text !== "");
  const isHeading = (fragment: ReaderFragment) => fragment.kind === "html" && /^<h\d/.test(fragment.html);
  return (passages?.find((passage) => !isHeading(passage)) ?? passages?.[0])?.text;
}

/** What the assistant is told of the learner's place: the passage that they hold, or else the page before them. */
export function assistantPosition(
  data: Parameters<typeof ebookPageLocator>[0] | undefined,
  page: ReaderPage | undefined,
  selection: ReaderSelection | undefined,
): ZavPosition | undefined {
  const place = selection?.place ?? page;
  if (!data || !place) return undefined;
  const { sectionIndex } = place;
  const text = selection?.text.trim() || selection?.passage.text || leadingText(page);
  return {
    sectionIndex,
    pageNumber: data.sections[sectionIndex]?.pageStart ?? undefined,
    excerpt: cutText(text ?? "", zavExcerptLength),
    ebookLocator: selection ? selection.place.ebookLocator : page && ebookPageLocator(data, page),
  };
}
