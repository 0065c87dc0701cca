/*
 * Turns a library choice into list calls and joins their replies into the pages of one infinite
 * query. For a page, `librarySources` picks history, favorites or the catalogue, and the picked
 * function starts its calls at once, pairing each promise with the reader for its reply.
 * `loadLibraryPage` then waits for them together and reads them in the order of the sources,
 * whichever came first. The parts of the choice form the query key, so another choice is another
 * list.
 */
import { infiniteQueryOptions, useInfiniteQuery } from "@tanstack/react-query";
import { type ContentKind, type MobileContentItem, mapContentList } from "@/model/content-item";
import { listFrom } from "@/model/record-fields";
import { type MobilePage, nextPageForResults } from "@/server/cache/paging";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { mapHistoryItem } from "@/server/data/content-records";
import {
  episodeTypeOf,
  languageCode,
  levelCodes,
  newestFirst,
  pageSize,
  shortDocumentTypes,
  showsDocuments,
  showsEpisodes,
} from "@/server/data/list-requests";
import { trpcClient } from "@/server/transport/procedure-client";

type LibraryRequest = {
  /** "continue", "favorites", "reading", "book", "video", "audio", "podcast" or "music"; any other is everything. */
  filter: string;
  /**
   * A range such as "B1-B2", sent as its two levels, or "全部", which sends no level. The catalogue
   * uses it; history and favorites pass on neither level, language nor tags.
   */
  level: string;
  language: string;
  /**
   * Trimmed before it is sent; a blank search is sent as undefined, not as an empty text.
   */
  search: string;
  tags: readonly string[];
  /** Narrows "continue" and "favorites" to "video", "podcast", "book" or "reading". */
  contentType: string;
};

/** One call of a page, already under way, and how its reply is read. */
type Source = { reply: Promise<unknown>; read: (reply: unknown) => MobileContentItem[] };

const contentSource = (reply: Promise<unknown>, fallbackKind: ContentKind): Source => ({
  reply,
  read: (value) => mapContentList(value, fallbackKind),
});

/**
 * The two helpers start a request as soon as they are called, so a branch below must call them
 * just for the lists it wants.
 */
function catalogueSources(choice: LibraryRequest, page: number): Source[] {
  const filters = {
    language: languageCode(choice.language),
    levels: levelCodes(choice.level),
    query: choice.search.trim() || undefined,
    tags: [...choice.tags],
  };
  // `tags` can be replaced for one call, which the music filter needs; the other filters send the
  // chosen tags.
  const episodes = (type: "video" | "audio" | "book", tags = filters.tags) =>
    contentSource(
      trpcClient.episodes.list.query({
        filters: { ...filters, tags, type, visible: true },
        limit: pageSize,
        page,
        sort: newestFirst("updatedAt"),
      }),
      type === "video" ? "video" : "audio",
    );
  const documents = (type: { type?: "book"; types?: [...typeof shortDocumentTypes] } = {}) =>
    contentSource(
      trpcClient.documents.listVisible.query({ filters: { ...filters, ...type }, limit: pageSize, page }),
      "reading",
    );
  switch (choice.filter) {
    case "reading":
      return [documents({ types: [...shortDocumentTypes] })];
    case "book":
      return [episodes("book"), documents({ type: "book" })];
    case "video":
      return [episodes("video")];
    case "audio":
    case "podcast":
      return [episodes("audio")];
    case "music":
      // Music is audio with the tag "music". The set keeps that tag from being sent twice when the
      // learner chose it too.
      return [episodes("audio", [...new Set(["music", ...choice.tags])])];
    default:
      // Four lists with the same page number and limit, so one page can hold up to four times
      // `pageSize` rows.
      return [episodes("video"), episodes("audio"), episodes("book"), documents()];
  }
}

/**
 * History has its own names for the types. A type without an entry here, such as "all", is asked
 * for as "all".
 */
const historyTypes: Record<string, "books" | "documents" | "video" | "podcast"> = {
  book: "books",
  reading: "documents",
  video: "video",
  podcast: "podcast",
};

function historySource({ search, contentType }: LibraryRequest, page: number): Source {
  const reply = trpcClient.libraryHistory.list.query({
    page,
    limit: pageSize,
    query: search.trim() || undefined,
    type: historyTypes[contentType] ?? "all",
  });
  // Entries that `mapHistoryItem` gives nothing for are dropped, so a page may show fewer rows
  // than the server sent. The next page is worked out from the raw reply and does not suffer from
  // that.
  return { reply, read: (value) => listFrom(value).flatMap((entry) => mapHistoryItem(entry) ?? []) };
}

/**
 * Asks one or both favorites lists: "podcast" needs episodes alone, "reading" documents alone,
 * "book" and "all" both.
 */
function favoriteSources({ search, contentType }: LibraryRequest, page: number): Source[] {
  const request = {
    limit: pageSize,
    page,
    query: search.trim() || undefined,
    sort: newestFirst("createdAt"),
  };
  const documentTypes: Record<string, "book" | "document"> = { book: "book", reading: "document" };
  const sources: Source[] = [];
  if (showsEpisodes(contentType)) {
    const reply = trpcClient.favorites.listEpisodes.query({ ...request, type: episodeTypeOf(contentType) });
    sources.push(contentSource(reply, "video"));
  }
  if (showsDocuments(contentType)) {
    // For "all" the lookup gives undefined, which leaves the documents unnarrowed.
    const reply = trpcClient.favorites.listDocuments.query({ ...request, type: documentTypes[contentType] });
    sources.push(contentSource(reply, "reading"));
  }
  return sources;
}

function librarySources(choice: LibraryRequest, page: number) {
  if (choice.filter === "continue") return [historySource(choice, page)];
  if (choice.filter === "favorites") return favoriteSources(choice, page);
  return catalogueSources(choice, page);
}

/** The lists of a page stand one after another; there is a next page while any of them goes on. */
async function loadLibraryPage(choice: LibraryRequest, page: number): Promise<MobilePage<MobileContentItem>> {
  const sources = librarySources(choice, page);
  // One failed list fails the whole page, so a page is never stored with a part missing.
  const replies = await Promise.all(sources.map(({ reply }) => reply));
  return {
    items: sources.flatMap(({ read }, index) => read(replies[index])),
    nextPage: nextPageForResults(replies, page, pageSize),
  };
}

const libraryQuery = (choice: LibraryRequest) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.librarySearch(
      choice.filter,
      choice.level,
      choice.language,
      choice.search,
      choice.tags,
      choice.contentType,
    ),
    queryFn: ({ pageParam }) => loadLibraryPage(choice, pageParam),
    initialPageParam: 1,
    // Undefined here tells React Query that the list has ended.
    getNextPageParam: ({ nextPage }) => nextPage,
    staleTime: mobileStaleTime,
  });

type LibraryQuery = Pick<LibraryRequest, "filter" | "level" | "language"> &
  Partial<LibraryRequest> & { enabled?: boolean };

/**
 * The default `[]` is a new array at every render, which does no harm: React Query compares keys
 * by content, not by identity.
 */
export function useMobileLibraryQuery({
  filter,
  level,
  language,
  search = "",
  tags = [],
  contentType = "all",
  enabled = true,
}: LibraryQuery) {
  const choice = { filter, level, language, search, tags, contentType };
  return useInfiniteQuery({ ...libraryQuery(choice), enabled });
}
