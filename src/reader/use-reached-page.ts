import { useRef } from "react";
import { recordReaderPosition } from "@/progress/progress-queue-instance";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { ebookPageLocator } from "./books/ebook-place";
import type { ReachedPage, ReaderNavigation } from "./components/reader-text";
import { type ReaderPage, readerPageWordCount } from "./pages/reader-pages";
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
  resume: ReaderPosition | null;
  session: ReaderProgressSession;
};

/** Keeps the place of each page that the learner comes to, and counts the time and the words that they read there. */
export function useReachedPage({ documentId, ownerId, data, store, navigation, resume, session }: Reading) {
  const shown = useRef<ReaderPage>(undefined);
  const clock = usePageReading({
    ownerId,
    documentId,
    isReading: () => data !== undefined && !store.current().restoring,
  });

  function reach({ pages, page, index, arrived }: ReachedPage) {
    if (!data) return;
    shown.current = page;
    clock.openPage(`${page.sectionId}:${page.id}`, () => readerPageWordCount(page));
    const isWhereTheyStopped =
      !store.current().userNavigated && (resume !== null || data.progressPercent > 0);
    if (!ownerId || isWhereTheyStopped) return;
    const locator = (arrived && navigation?.sourceLocator) || ebookPageLocator(data, page);
    recordReaderPosition(ownerId, documentPlace(data, pages, index, locator), session);
  }
  return { reach, touch: clock.touch, shownPage: () => shown.current };
}
