import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { EbookLocator } from "@/model/ebook-locator";
import { showAlert } from "@/platform/alerts";
import type { ReaderPage } from "../../pages/reader-pages";
import type { MobileReaderData } from "../../records/reader-data";
import { ebookChapterOf, ebookPageLocator } from "../ebook-place";
import { MobileEbookTools } from "./ebook-tools";

type BookToolsProps = {
  /** Nothing while another chapter is loaded: the tools go on with the book they know. */
  data: MobileReaderData | undefined;
  open: boolean;
  onClose: () => void;
  /** The page that the learner is on. */
  getPage: () => ReaderPage | undefined;
  onOpenPlace: (chapterIndex: number, locator: EbookLocator, excerpt?: string) => void;
};

/** Search and bookmarks for a book that is shown as pages. */
export function BookTools({ data, open, onClose, getPage, onOpenPlace }: BookToolsProps) {
  const copy = useZavCopy();
  const [book, setBook] = useState(data);
  if (data && data !== book) setBook(data);
  if (!book?.ebookContentChecksum || !book.ebookLoadSource) return null;
  const { documentId, ebookContentChecksum, ebookLoadSource, sections, title } = book;

  function currentLocation() {
    const page = getPage();
    const locator = page && data && ebookPageLocator(data, page);
    return locator && { locator, label: sections[page.sectionIndex]?.title || title };
  }

  function select(locator: EbookLocator, excerpt?: string) {
    const chapter = ebookChapterOf(sections, ebookContentChecksum, locator);
    if (chapter >= 0) return onOpenPlace(chapter, locator, excerpt);
    showAlert({ title: copy("书籍版本已变化，请重新打开书籍。"), buttons: [{ text: copy("好") }] });
  }

  return (
    <MobileEbookTools
      // Results and places belong to one version of the book.
      key={`${documentId}:${ebookContentChecksum}`}
      documentId={documentId}
      open={open}
      onClose={onClose}
      contentChecksum={ebookContentChecksum}
      chapterCount={sections.length}
      loadSource={ebookLoadSource}
      getCurrentLocation={currentLocation}
      onSelect={select}
    />
  );
}
