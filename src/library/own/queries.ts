import {
  type InfiniteData,
  infiniteQueryOptions,
  useInfiniteQuery,
  useQueryClient,
} from "@tanstack/react-query";
import type { MaterialRef } from "@/model/material-kind";
import { asRecord, listFrom } from "@/model/record-fields";
import { usePlayback } from "@/playback/player/playback-provider";
import { invalidateManagedContentData, removeManagedContentFromCache } from "@/server/cache/invalidation";
import { keepRows } from "@/server/cache/keep-rows";
import { changeRows, flattenMobilePages, type MobilePage, nextPageForResults } from "@/server/cache/paging";
import { mobileFamilyKey, mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { useInView } from "@/server/cache/use-in-view";
import { usePolling } from "@/server/cache/use-polling";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { type ManagedContentItem, mapManagedContent } from "@/server/data/content-records";
import {
  episodeTypeOf,
  newestFirst,
  pageSize,
  shortDocumentTypes,
  showsDocuments,
  showsEpisodes,
} from "@/server/data/list-requests";
import { materialProcedures } from "@/server/data/material-procedures";
import { deletedOrGone, isGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { readMemberships } from "../collections/queries";
import { removeDownload } from "../offline/queries";
import { longestQuery } from "../search/search-params";
import { isInProgress } from "./own-content";

type ManagedPage = MobilePage<ManagedContentItem>;

async function loadManagedPage(
  page: number,
  search: string,
  type: string,
  chosenTags: readonly string[],
): Promise<ManagedPage> {
  const query = search.trim() || undefined;
  const tags = chosenTags.length > 0 ? [...chosenTags] : undefined;
  const paging = { limit: pageSize, page, sort: newestFirst("createdAt") };
  const [episodes, documents] = await Promise.all([
    showsEpisodes(type) &&
      trpcClient.episodes.listMine.query({ ...paging, filters: { query, tags, type: episodeTypeOf(type) } }),
    showsDocuments(type) &&
      trpcClient.documents.listMine.query({
        ...paging,
        filters: {
          query,
          tags,
          type: type === "book" ? "book" : undefined,
          types: type === "reading" ? [...shortDocumentTypes] : undefined,
        },
      }),
  ]);
  return {
    items: [
      ...listFrom(episodes).map((record) => mapManagedContent(record, "episode")),
      ...listFrom(documents).map((record) => mapManagedContent(record, "document")),
    ],
    nextPage: nextPageForResults([episodes, documents], page, pageSize),
  };
}

const isProcessing = (data: InfiniteData<ManagedPage> | undefined) =>
  data?.pages.some(({ items }) => items.some(({ processing }) => processing)) ?? false;

const managedContentQuery = (
  search: string,
  type: string,
  ownerKey: string | undefined,
  tags: readonly string[],
) =>
  infiniteQueryOptions({
    // A deleted item is taken off the lists by the owner's place in the key.
    queryKey: [...mobileQueryKeys.managedContent(search, type), ownerKey, ...(tags.length > 0 ? [tags] : [])],
    queryFn: ({ pageParam }) => loadManagedPage(pageParam, search, type, tags),
    initialPageParam: 1,
    getNextPageParam: ({ nextPage }) => nextPage,
    ...keepRows("managed-content", type),
    // Until the server is done with an item, every occasion to look again is taken.
    staleTime: ({ state }) => (isProcessing(state.data) ? 0 : mobileStaleTime),
  });

const pollMs = 5000;
const hasWork = (data?: InfiniteData<ManagedPage>) => flattenMobilePages(data?.pages).some(isInProgress);

/**
 * The learner's own uploads, kept up to date while the server is at work on one. `ownerKey` is the user's id. A list that
 * shows the item `editedId` is not read anew.
 */
export function useMobileManagedContentQuery(
  search: string,
  type = "all",
  enabled = true,
  ownerKey?: string,
  tags: readonly string[] = [],
  editedId?: string,
) {
  const isInView = useInView();
  return useInfiniteQuery({
    ...managedContentQuery(search, type, ownerKey, tags),
    // While a form is open its list is not read again: new items would push the form away. The screen behind uses the same
    // query, so it must not ask either.
    enabled: ({ state }) =>
      enabled && isInView && !state.data?.pages.some(({ items }) => items.some(({ id }) => id === editedId)),
    refetchInterval: usePolling(pollMs, hasWork),
  });
}

/** What a save sends whole, each with the names under which a record tells it. */
const savedFields = [
  ["title", "title", "name"],
  ["subtitle", "subtitle"],
  ["author", "author", "artist"],
  ["description", "description"],
  ["coverUrl", "coverUrl", "cover"],
  ["level", "level"],
] as const;

/** The record that the lists have of an item, found by its title, which others may share. */
async function readListed({ id, kind }: MaterialRef, title: string | undefined) {
  const query = title?.slice(0, longestQuery).trim();
  for (let page: number | undefined = 1; page; ) {
    const reply: unknown = await materialProcedures[kind].listMine.query({
      limit: pageSize,
      page,
      sort: newestFirst("createdAt"),
      filters: { query },
    });
    const record = listFrom(reply)
      .map(asRecord)
      .find((row) => row.id === id);
    if (record) return record;
    page = nextPageForResults([reply], page, pageSize);
  }
}

/** One item as the server has it now. What no record of it tells stays as it is known. */
export async function readManagedContent(known: ManagedContentItem): Promise<ManagedContentItem> {
  const { id, kind } = known;
  const [own, { collectionIds }] = await Promise.all([
    materialProcedures[kind].get.query({ id }).then(asRecord, (error: unknown) => {
      // Media whose import failed have no such record. What was deleted is refused when it is saved.
      if (isGone(error)) return {};
      throw error;
    }),
    kind === "episode" ? readMemberships({ id, kind }) : known,
  ]);
  // That record serves the player and the reader, and is silent about much of what can be edited.
  const { title, untitled } = mapManagedContent(own, kind);
  const record = { ...own, ...(await readListed(known, untitled ? undefined : title)) };
  const newest = mapManagedContent(record, kind);
  const told = savedFields.filter(([, ...names]) => names.some((name) => name in record));
  return { ...known, ...Object.fromEntries(told.map(([field]) => [field, newest[field]])), collectionIds };
}

export type ManagedContentEdit = Omit<ManagedContentItem, "tags"> & {
  /** Absent: the server keeps the stored ones. */
  tags?: string[];
  /** Of a newly uploaded cover. Its picture on this device, in `coverUrl`, shows until the lists are read again. */
  coverObjectKey?: string;
};

function updateManagedContent(item: ManagedContentEdit): Promise<unknown> {
  const { id, title, author, description, coverUrl, coverObjectKey, level, tags } = item;
  const cover = coverObjectKey ? null : coverUrl;
  if (item.kind === "document") {
    const edit = { id, title, author, description, coverUrl: cover, coverObjectKey, level, tags };
    return trpcClient.documents.updateMine.mutate(edit);
  }
  return trpcClient.episodes.updateMine.mutate({
    id,
    name: title,
    subtitle: item.subtitle,
    artist: author ?? "",
    description: description ?? "",
    cover,
    coverObjectKey,
    level: level ?? undefined,
    tags,
    collectionIds: item.collectionIds,
  });
}

export function useUpdateManagedContentMutation() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    mutationFn: updateManagedContent,
    onSuccess(_, { coverObjectKey, ...item }) {
      queryClient.setQueriesData<InfiniteData<ManagedPage>>(
        { queryKey: mobileFamilyKey("managed-content") },
        (list) =>
          changeRows(list, (row) => [
            row.id === item.id && row.kind === item.kind ? { ...item, tags: item.tags ?? row.tags } : row,
          ]),
      );
      return invalidateManagedContentData(queryClient, item);
    },
  });
}

export function useDeleteManagedContentMutation(ownerKey: string | undefined) {
  const queryClient = useQueryClient();
  const { releasePlayback } = usePlayback();
  return useSingleMutation({
    mutationFn: ({ id, kind }: MaterialRef): Promise<unknown> =>
      deletedOrGone(materialProcedures[kind].deleteMine.mutate({ id })),
    onSuccess: (_, item) => {
      releasePlayback(item.id);
      if (ownerKey) {
        removeManagedContentFromCache(queryClient, ownerKey, item);
        removeDownload(queryClient, ownerKey, item).catch((error) =>
          console.warn("Could not remove a download", error),
        );
      }
      return invalidateManagedContentData(queryClient, item, "delete");
    },
  });
}
