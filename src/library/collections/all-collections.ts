import { queryOptions, useQuery } from "@tanstack/react-query";
import { asNumber, listFrom } from "@/model/record-fields";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { type MobileCollection, mapMobileCollection } from "@/server/data/content-records";
import { newestFirst } from "@/server/data/list-requests";
import { trpcClient } from "@/server/transport/procedure-client";

const collectionPageSize = 50;

/** Pickers show every collection at once, so all pages are read. */
async function loadCollections(scope: string) {
  const collections: MobileCollection[] = [];
  for (let page = 1; ; page++) {
    const request = {
      includeEpisodes: false,
      limit: collectionPageSize,
      page,
      sort: newestFirst("updatedAt"),
    };
    const reply: unknown = await (scope === "mine"
      ? trpcClient.collections.listMine.query(request)
      : trpcClient.collections.list.query(request));
    const rows = listFrom(reply);
    collections.push(...rows.map(mapMobileCollection));
    const total = asNumber(reply, "total") ?? collections.length;
    // A total that counts more than the server hands out must not keep this going.
    if (rows.length === 0 || page * collectionPageSize >= total) return collections;
  }
}

const collectionsQuery = (scope: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.collections(scope),
    queryFn: () => loadCollections(scope),
    staleTime: mobileStaleTime,
  });

const collectionQuery = (id: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.collection(id),
    queryFn: async () => {
      if (!id) throw new Error("缺少合集 ID。");
      return mapMobileCollection(await trpcClient.collections.get.query({ id, includeEpisodes: true }));
    },
    staleTime: mobileStaleTime,
    enabled: Boolean(id),
  });

/** "mine" reads the learner's own collections, any other scope the catalogue. */
export const useMobileCollectionsQuery = (scope: string) => useQuery(collectionsQuery(scope));

export const useMobileCollectionQuery = (id: string | undefined) => useQuery(collectionQuery(id));
