/*
 * Builds the data that the reader shows for a book. The manifest comes through the query cache,
 * the requested place is compared with its content checksum, and `loadMobileEbookChapters` then
 * loads the chapters, which `toSection` turns into the reader's sections. Functions of the loaded
 * book, such as `locatorAt` and `loadSource`, are passed on with the data, so the reader can use
 * them later.
 */
import { queryOptions } from "@tanstack/react-query";
import { asRecord, asString } from "@/model/record-fields";
import { throwIfAborted } from "@/platform/signals";
import type { ReaderLoad } from "@/reader/records/document-reader-data";
import type { MobileReaderData, MobileReaderSection } from "@/reader/records/reader-data";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";
import { loadMobileEbookChapters } from "./ebook-services";
import type { MobileEbookChapter } from "./ebook-shown-chapter";

/** Where the server keeps a book's chapters; its addresses work for a while only. */
export const readerManifestOptions = (
  ownerId: string | undefined,
  documentId: string,
  targetLanguage: string | undefined,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.readerManifest(ownerId, documentId, targetLanguage),
    queryFn: ({ signal }): Promise<unknown> =>
      trpcClient.documents.getEbookReaderManifest.query({ documentId, targetLanguage }, { signal }),
  });

/**
 * Each cue becomes a block of its own: `blockId` is its key, and its offsets run from 0 to the
 * length of its text, not through the chapter.
 */
function toSection({ id, title, cfiBase, cues, images, listings }: MobileEbookChapter): MobileReaderSection {
  return {
    // The text of a chapter stands in its sentences and listings.
    id,
    title,
    contentHtml: "",
    contentText: "",
    translationText: null,
    cues: cues.map(({ key, text, translation, locator }) => ({
      key,
      blockId: key,
      cueSetChecksum: "",
      startOffset: 0,
      endOffset: text.length,
      text,
      translation,
      ebookLocator: locator,
    })),
    ebookCfiBase: cfiBase,
    ebookCues: cues,
    ebookImages: images,
    ebookListings: listings,
  };
}

/** The open chapter of a book, from the server's records. */
export async function loadEbookReaderData(load: ReaderLoad): Promise<MobileReaderData> {
  const { client, ownerId, documentId, record, position, targetLanguage, place, signal } = load;
  const manifestOptions = readerManifestOptions(ownerId, documentId, targetLanguage);
  const manifest = await client.fetchQuery(manifestOptions);
  // The fetch above is not given this signal, so an abort during it is noticed here.
  throwIfAborted(signal);
  const { chapterIndex, anchor } = place;
  const resumeLocator = position?.ebookLocator;
  // A link to a place in an older version opens the book where the learner stopped.
  const { contentChecksum } = asRecord(manifest);
  // `openingPlace` throws for a `sourceLocator` with another checksum. Leaving it out here lets
  // `resumeLocator` decide instead.
  const sourceLocator =
    place.sourceLocator?.contentChecksum === contentChecksum ? place.sourceLocator : undefined;
  // The first fetch may be answered from the cache. A `staleTime` of 0 asks the server again, for
  // when the addresses have expired.
  const refreshManifest = () => client.fetchQuery({ ...manifestOptions, staleTime: 0 });
  const book = await loadMobileEbookChapters(manifest, documentId, {
    chapterIndex,
    anchor,
    sourceLocator,
    resumeLocator,
    refreshManifest,
    signal,
    ownerId,
  });
  // The place to resume from is kept only if its checksum is that of the loaded book. Missing
  // flags in the record have defaults: `canFavorite` is true unless it is exactly false, and
  // `isFavorited` is false unless it is exactly true. Missing pictures or translations give a
  // message beside the text instead of failing the load.
  return {
    documentId,
    title: asString(record.title) ?? "",
    collectionType: "book",
    isBook: true,
    canFavorite: record.canFavorite !== false,
    isFavorited: record.isFavorited === true,
    sections: book.chapters.map(toSection),
    ebookChapterIndex: book.chapterIndex,
    progressPercent: position?.percent ?? 0,
    resumeSectionId: null,
    resumeSectionOffset: null,
    resumeEbookLocator: resumeLocator?.contentChecksum === book.contentChecksum ? resumeLocator : null,
    ebookContentChecksum: book.contentChecksum,
    ebookInitialCueKey: book.initialCueKey,
    ebookInitialOffset: book.initialOffset,
    ebookLocatorAt: book.locatorAt,
    ebookLoadSource: book.loadSource,
    translationLanguage: book.targetLanguage,
    cueError: book.lacksPictures ? "插图没有及时加载好，稍后重新打开本章即可看到。" : null,
    translationError: book.translationUnavailable ? "这本书暂无所选语言的译文。" : null,
  };
}
