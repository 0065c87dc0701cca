import { queryOptions, useQuery } from "@tanstack/react-query";
import type { ContentTag } from "@/model/content-tags";
import { keepRows } from "@/server/cache/keep-rows";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { pageSize } from "@/server/data/list-requests";
import { trpcClient } from "@/server/transport/procedure-client";
import { readPage } from "../collections/collection-records";
import { type FavoriteType, readFavorite } from "./favorite-records";

type FavoritesRequest = { page: number; limit: number; query?: string; tags?: ContentTag[] };

function listFavorites(
  type: FavoriteType,
  request: FavoritesRequest,
  options: { signal: AbortSignal },
): Promise<unknown> {
  const { favorites } = trpcClient;
  switch (type) {
    case "collections":
      return favorites.listCollections.query(request, options);
    case "documents":
      return favorites.listDocuments.query({ ...request, type: "document" }, options);
    case "books":
      return favorites.listDocuments.query({ ...request, type: "book" }, options);
    default:
      return favorites.listEpisodes.query({ ...request, type }, options);
  }
}

const favoritesQuery = (
  type: FavoriteType,
  page: number,
  userId: string | undefined,
  search: string,
  tags: readonly ContentTag[],
) =>
  queryOptions({
    queryKey: mobileQueryKeys.favoritesPage(type, page, userId, search, tags),
    queryFn: async ({ signal }) => {
      const request: FavoritesRequest = { page, limit: pageSize };
      if (search) request.query = search;
      if (tags.length > 0) request.tags = [...tags];
      return readPage(await listFavorites(type, request, { signal }), (row) => readFavorite(row, type));
    },
    ...keepRows("favorites", type),
  });

/** One page of the learner's favorites of a type. */
export const useMobileFavorites = (
  type: FavoriteType,
  page: number,
  userId: string | undefined,
  search = "",
  enabled = true,
  tags: readonly ContentTag[] = [],
) => useQuery({ ...favoritesQuery(type, page, userId, search.trim(), tags), enabled });
