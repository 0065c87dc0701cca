import {
  type InfiniteData,
  infiniteQueryOptions,
  useInfiniteQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { listFrom } from "@/model/record-fields";
import {
  invalidateManagedContentData,
  type ManagedContentRef,
  removeManagedContentFromCache,
} from "@/server/cache/invalidation";
import { keepRows } from "@/server/cache/keep-rows";
import { flattenMobilePages, type MobilePage, nextPageForResults } from "@/server/cache/paging";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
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
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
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

/** The learner's own uploads, kept up to date while the server is at work on one. `ownerKey` is the user's id. */
export function useMobileManagedContentQuery(
  search: string,
  type = "all",
  enabled = true,
  ownerKey?: string,
  tags: readonly string[] = [],
) {
  const focused = useIsFocused();
  return useInfiniteQuery({
    ...managedContentQuery(search, type, ownerKey, tags),
    enabled,
    // The cache itself pauses while the app is in the background.
    refetchInterval: ({ state }) =>
      focused && flattenMobilePages(state.data?.pages).some(isInProgress) && pollMs,
  });
}

export type ManagedContentEdit = Omit<ManagedContentItem, "tags"> & {
  /** Absent: the server keeps the stored ones. */
  tags?: string[];
  /** Of a newly uploaded cover. */
  coverObjectKey?: string;
};

function updateManagedContent(item: ManagedContentEdit): Promise<unknown> {
  const { id, title, author, description, coverUrl, coverObjectKey, level, tags } = item;
  if (item.kind === "document") {
    const edit = { id, title, author, description, coverUrl, coverObjectKey, level, tags };
    return trpcClient.documents.updateMine.mutate(edit);
  }
  return trpcClient.episodes.updateMine.mutate({
    id,
    name: title,
    subtitle: item.subtitle,
    artist: author ?? "",
    description: description ?? "",
    cover: coverUrl,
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
    onSuccess: (_, item) => invalidateManagedContentData(queryClient, item),
  });
}

export function useDeleteManagedContentMutation(ownerKey: string | undefined) {
  const queryClient = useQueryClient();
  return useSingleMutation({
    mutationFn: ({ id, kind }: ManagedContentRef): Promise<unknown> =>
      deletedOrGone(
        (kind === "episode" ? trpcClient.episodes : trpcClient.documents).deleteMine.mutate({ id }),
      ),
    onSuccess: (_, item) => {
      if (ownerKey) removeManagedContentFromCache(queryClient, ownerKey, item);
      return invalidateManagedContentData(queryClient, item, "delete");
    },
  });
}
