/*
 * Fetches one page of a search and caches it under the user, the scope, the words, the type, the
 * page and the tags. It stays idle without a user or a question. The scope picks the endpoint, and
 * both replies pass through readSearchReply before they reach the cache.
 */
import { queryOptions, useQuery } from "@tanstack/react-query";
import { keepRows } from "@/server/cache/keep-rows";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";
import { readSearchReply } from "./found-material";
import { asksForSomething, type MaterialSearch } from "./search-params";

const materialSearchQuery = (userId: string | undefined, search: MaterialSearch) => {
  const { q, type, page, personal, tags } = search;
  return queryOptions({
    queryKey: mobileQueryKeys.materialSearchPage(userId, personal, q, type, page, tags),
    queryFn: async ({ signal }) => {
      // Typed as unknown so that nothing uses the reply unchecked. Tags go to the personal search
      // only; the signal lets an abandoned request be cancelled.
      const reply: unknown = personal
        ? await trpcClient.search.myMaterials.query({ query: q, type, page, tags }, { signal })
        : await trpcClient.search.materials.query(
            { query: q, type: type === "collection" ? "all" : type, page, scope: "public" },
            { signal },
          );
      return readSearchReply(reply, personal);
    },
    enabled: userId !== undefined && asksForSomething(search),
    // Pages of one search replace each other in place; another search begins anew.
    ...keepRows(personal, type, q, ...tags),
  });
};

export const useMobileMaterialSearch = (userId: string | undefined, search: MaterialSearch) =>
  useQuery(materialSearchQuery(userId, search));
