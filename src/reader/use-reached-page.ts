import { useRef } from "react";
import type { EbookLocator } from "@/model/ebook-locator";
import { recordMediaProgress } from "@/progress/progress-queue-instance";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { ebookOpenedAt, ebookPageLocator } from "./books/ebook-place";
import type { OpenedPlace, ReachedPage, ReaderNavigation } from "./components/reader-text";
import {
  type ReaderAnchor,
  type ReaderPage,
  readerAnchorPage,
  readerPageAnchor,
  readerPageEnds,
  readerPageWordCount,
} from "./pages/reader-pages";
import { counterpartPage, isSourcePage } from "./passage-cues";
import type { PlacementStore } from "./placement-store";
import { documentPlace } from "./reading/reader-place";
import { usePageReading } from "./reading/use-reading-clock";
import type { MobileReaderData } from "./records/reader-data";
import type { ReaderPosition } from "./records/reader-progress";

type Reading = {
  documentId: string;
  ownerId: string | undefined;
  data: MobileReaderData | undefined;
  store: PlacementStore;
  navigation: ReaderNavigation | undefined;
  opened: OpenedPlace;
  resume: ReaderPosition | null;
  session: ReaderProgressSession;
  /** A link from elsewhere has opened the text. */
  isVisit: boolean;
};

/** Keeps the place of each page that the learner comes to, and counts the time and the words that they read there. */
export function useReachedPage(reading: Reading) {
  const { documentId, ownerId, data, store, navigation, opened, resume, session, isVisit } = reading;
  /** The page of the text itself, also while its translation is shown. */
  const shown = useRef<ReaderPage>(undefined);
  /** Where in the text itself the learner is. The translation that stands behind an article is no place of its own. */
  const textPlace = useRef<ReaderAnchor>(null);
  /** Of a book. Until the learner turns a page, it is the place that they came for. */
  const bookPlace = useRef<EbookLocator>(undefined);
  /** What a link has shown. Turning one page there to see more of it is no reading on. */
  const visited = useRef<ReturnType<typeof readerPageEnds>>(null);
  const clock = usePageReading({
    ownerId,
    documentId,
    isReading: () => data !== undefined && !store.getState().restoring,
  });

  /** The page of the text that a page shows or translates, and the one that the learner was on. */
  function textPages({ pages, page, index }: ReachedPage) {
    const section = data?.isBook ? undefined : data?.sections[data.documentSectionIndex ?? 0];
    const left =
      section?.translationText && textPlace.current ? readerAnchorPage(pages, textPlace.current) : -1;
    if (!section || isSourcePage(page)) return { left, index };
    return { left, index: counterpartPage(pages, index, section, left) };
  }

  function reach(reached: ReachedPage) {
    if (!data) return;
    const { pages, page, arrived } = reached;
    clock.openPage(`${page.sectionId}:${page.id}`, () => readerPageWordCount(page));
    const { left, index: inText } = textPages(reached);
    const isFirst = !shown.current;
    shown.current = pages[inText] ?? page;
    // Reading on in the translation is reading on in the text, but nothing there leads back in it.
    const index = isSourcePage(page) ? inText : Math.max(0, left, inText);
    // They look at the translation, or are back from it.
    if (index === left && !arrived) return;
    textPlace.current = readerPageAnchor(pages[index] ?? page);
    const { userNavigated } = store.getState();
    const asked = userNavigated
      ? arrived && navigation?.sourceLocator
      : ebookOpenedAt(data, opened.sourceLocator);
    bookPlace.current = asked || ebookPageLocator(data, page);
    const hasOwnPlace = resume !== null || data.progressPercent > 0;
    // Who has touched the pages while they were still being cut has not read on, either.
    if (isFirst && isVisit && hasOwnPlace) visited.current = readerPageEnds(page);
    if (!ownerId || (hasOwnPlace && !userNavigated)) return;
    if (visited.current && !navigation) {
      const first = readerAnchorPage(pages, visited.current.first);
      const last = readerAnchorPage(pages, visited.current.last);
      if (first >= 0 && index >= first - 1 && index <= last + 1) return;
    }
    visited.current = null;
    recordMediaProgress(ownerId, documentPlace(data, pages, index, bookPlace.current), session);
  }
  return {
    reach,
    touch: clock.touch,
    shownPage: () => shown.current,
    textPlace: () => textPlace.current,
    bookPlace: () => bookPlace.current,
    isVisit: () => visited.current !== null,
  };
}
