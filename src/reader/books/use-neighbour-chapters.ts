/*
 * Works out which chapters lie next to the open one and puts them in the query cache through
 * `readerDataOptions`. When chapter, count, owner or language changes, the cleanup first cancels
 * the loads of the previous run that nothing shows.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { readerDataOptions } from "../queries";
import type { MobileReaderData } from "../records/reader-data";

/** Loads the chapters before and after the open one of a book, so that turning to them takes no time. */
export function useNeighbourChapters(
  data: MobileReaderData | undefined,
  ownerId: string | undefined,
  targetLanguage: string | undefined,
) {
  const client = useQueryClient();
  const documentId = data?.documentId;
  // Undefined without an `ebookLoadSource`, which turns the effect off.
  const open = data?.ebookLoadSource ? data.ebookChapterIndex : undefined;
  const count = data?.sections.length ?? 0;
  useEffect(() => {
    if (open === undefined) return;
    // Chapter 0 of 5 gives [-1, 1], of which only 1 stays.
    const neighbours = [open - 1, open + 1]
      .filter((chapterIndex) => chapterIndex >= 0 && chapterIndex < count)
      .map((chapterIndex) =>
        readerDataOptions({ documentId, ownerId, targetLanguage, place: { chapterIndex }, position: null }),
      );
    for (const options of neighbours) void client.prefetchQuery(options);
    return () => {
      // After a turn from 3 to 4, chapter 4 may have an active observer and must go on loading.
      for (const { queryKey } of neighbours) {
        const isWatched = client.getQueryCache().find({ queryKey, exact: true })?.isActive();
        if (!isWatched) void client.cancelQueries({ queryKey, exact: true });
      }
    };
  }, [client, documentId, ownerId, targetLanguage, open, count]);
}
