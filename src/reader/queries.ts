/*
 * Builds the queries that load a text for the reader and read a position not yet sent.
 * readerDataOptions turns a request into a cache key and a loader: a stored text is read from the
 * request itself, anything else goes through the document's record, whose format decides between
 * the document and the book loader. The key and the position passed to the loader have to agree,
 * so both use the position worked out first.
 */
import { type QueryClient, queryOptions } from "@tanstack/react-query";
import { isEbookFormat } from "@/model/document-formats";
import { asString } from "@/model/record-fields";
import { throwIfAborted } from "@/platform/signals";
import { pendingMediaProgress } from "@/progress/progress-queue-instance";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import {
  loadDocumentReaderData,
  loadOfflineReaderData,
  type OfflineDocumentText,
} from "./records/document-reader-data";
import { readerDocumentOptions } from "./records/queries";
import type { MobileReaderData, ReaderPlaceRequest } from "./records/reader-data";
import { type ReaderPosition, readerPositionFrom, readerResumeKey } from "./records/reader-progress";

export type ReaderDataRequest = {
  documentId: string | undefined;
  targetLanguage: string | undefined;
  place: ReaderPlaceRequest;
  ownerId: string | undefined;
  /** Where to go on, unless `place` asks for a chapter or a place in one. */
  position: ReaderPosition | null;
  offlineText?: OfflineDocumentText;
};

async function loadReaderData(client: QueryClient, request: ReaderDataRequest, signal: AbortSignal) {
  const { documentId, ownerId, targetLanguage, place } = request;
  if (!documentId) throw new Error("缺少阅读内容 ID。");
  // The screen watches the same query, so a record that is still fresh in the cache is used
  // without another request.
  const record = await client.fetchQuery(readerDocumentOptions(ownerId, documentId));
  // The signal is not passed to the fetch above, so a load given up meanwhile stops here.
  throwIfAborted(signal);
  if (!asString(record.id)) throw new Error("阅读内容不存在或无权访问。");
  // A request without a position falls back to the progress saved in the record.
  const position = request.position ?? readerPositionFrom(record.progress);
  const load = { client, ownerId, documentId, record, position, targetLanguage, place, signal };
  if (!isEbookFormat(record.format)) return loadDocumentReaderData(load);
  // The code for books is loaded only once a book is opened.
  const { loadEbookReaderData } = await import("./books/ebook-reader-data");
  return loadEbookReaderData(load);
}

/** Only a change of the translation's language leaves the pages as they are until the new ones have come. */
export function readerLanguagePlaceholder<Data>(
  previousData: Data,
  previousKey: readonly unknown[] | undefined,
  key: readonly unknown[],
) {
  // Relies on the language being the last part of the reader's base key, and on that base standing
  // first in the whole key.
  const language = mobileQueryKeys.reader(undefined, undefined).length - 1;
  // Parts are compared by identity, so they should stay plain values. An offline key is one part
  // longer and never matches an online one.
  const isSameText =
    previousKey?.length === key.length &&
    key.every((part, index) => index === language || part === previousKey[index]);
  return isSameText ? previousData : undefined;
}

export function readerDataOptions(request: ReaderDataRequest) {
  const { documentId, targetLanguage, place, ownerId, offlineText } = request;
  const { chapterIndex, anchor, sourceLocator, sectionId, pageNumber } = place;
  // A section or page number alone does not count here, so the learner's position is kept beside
  // it.
  const asksForPlace = chapterIndex !== undefined || anchor !== undefined || sourceLocator !== undefined;
  // Dropping the position also keeps it out of the key: the same chapter is one cache entry,
  // wherever the learner was.
  const position = asksForPlace ? null : request.position;
  // Each missing part has a filler, so the parts keep their places and the keys can be compared
  // one by one. Chapter 0 stays 0 and is not taken for "resume".
  const queryKey = [
    ...mobileQueryKeys.reader(documentId, targetLanguage),
    chapterIndex ?? "resume",
    anchor ?? "",
    sourceLocator?.contentChecksum ?? "",
    sourceLocator?.cfi ?? "",
    ownerId ?? "anonymous",
    readerResumeKey(position),
    sectionId ?? "",
    pageNumber ?? "",
    ...(offlineText ? ["offline"] : []),
  ] as const;
  return queryOptions({
    queryKey,
    queryFn: ({ client, signal }) =>
      offlineText
        ? loadOfflineReaderData(offlineText, place, position)
        : loadReaderData(client, { ...request, position }, signal),
    enabled: Boolean(documentId),
    // What came incomplete is asked for again at the next occasion, also when the text is merely opened again.
    staleTime: ({ state }) => (state.data?.cueError ? 0 : mobileStaleTime),
    // Data that has merely grown old is not loaded again when a screen mounts; only invalidated or
    // incomplete data is.
    refetchOnMount: ({ state }) => state.isInvalidated || Boolean(state.data?.cueError),
    placeholderData: (previous: MobileReaderData | undefined, previousQuery) =>
      readerLanguagePlaceholder(previous, previousQuery?.queryKey, queryKey),
  });
}

/** The position that still waits to be sent, read once for each screen that opens. */
export const pendingReaderPositionOptions = (
  ownerId: string | undefined,
  documentId: string | undefined,
  screen: string,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.pendingReaderProgress(ownerId, documentId, screen),
    queryFn: async () => {
      const pending =
        ownerId && documentId ? await pendingMediaProgress(ownerId, "document", documentId) : undefined;
      // A query may not resolve to undefined, so null stands for nothing waiting.
      return pending?.kind === "document" ? pending : null;
    },
    enabled: Boolean(ownerId && documentId),
    gcTime: 0,
    retry: false,
  });
