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
  if (!data || !(selection || page)) return undefined;
  const { documentSectionId, ebookLocator } = selection?.source ?? {};
  const selected = data.sections.findIndex(({ id }) => id === documentSectionId);
  const sectionIndex = selected >= 0 ? selected : (page?.sectionIndex ?? data.ebookChapterIndex ?? 0);
  return {
    sectionIndex,
    pageNumber: data.sections[sectionIndex]?.pageStart ?? undefined,
    excerpt: cutText(selection?.text ?? leadingText(page) ?? "", zavExcerptLength),
    ebookLocator: (selection ? ebookLocator : page && ebookPageLocator(data, page)) ?? undefined,
  };
}
