/*
 * Loads a learner's memories and excerpts, and sends changes to them. The list is an infinite
 * query and the excerpts are a second query that runs while an item is selected; both are keyed by
 * user. After the server accepts a change, the hook closes the dialog and the selection, stops
 * reads under way, drops cached excerpts, rewrites the first page and then reads the list again.
 * That order keeps deleted items from returning.
 */
import {
  infiniteQueryOptions,
  queryOptions,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { flattenMobilePages } from "@/server/cache/paging";
import { zavQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  type ZavMemoryChange,
  type ZavMemoryItem,
  type ZavMemoryPage,
  zavMemoryEvidenceSchema,
  zavMemoryPageSchema,
} from "./memory-records";

export const memoryRouter = trpcClient.zavMemory;
type MemoryRouter = typeof memoryRouter;

/** Unknown until the session has told it; the queries wait for it. */
const listQuery = (router: MemoryRouter, expectedUserId = "") =>
  infiniteQueryOptions({
    ...readAnew,
    queryKey: zavQueryKeys.memory(expectedUserId),
    queryFn: async ({ pageParam: before, signal }) =>
      zavMemoryPageSchema.parse(await router.list.query({ before, expectedUserId }, { signal })),
    initialPageParam: undefined as string | undefined,
    // A null or missing cursor ends the paging.
    getNextPageParam: ({ nextCursor }) => nextCursor,
    enabled: expectedUserId !== "",
  });

const evidenceKey = (userId: string) => zavQueryKeys.memory(userId, "evidence");

/**
 * The selected item is part of the key, so each item has its own cached excerpts and a late answer
 * cannot land under another.
 */
const evidenceQuery = (router: MemoryRouter, expectedUserId = "", selected?: ZavMemoryItem) =>
  queryOptions({
    queryKey: [...evidenceKey(expectedUserId), selected],
    queryFn: async ({ signal }) =>
      selected &&
      zavMemoryEvidenceSchema.parse(await router.evidence.query({ ...selected, expectedUserId }, { signal })),
    enabled: expectedUserId !== "" && selected !== undefined,
  });

function send(router: MemoryRouter, change: ZavMemoryChange, expectedUserId: string): Promise<unknown> {
  if (change.type === "settings") return router.settings.mutate({ enabled: change.enabled, expectedUserId });
  if (change.type === "clear") return router.clear.mutate({ expectedUserId });
  // The remaining change types double as the names of the router's procedures, so a new type with
  // an id needs a procedure of the same name.
  return deletedOrGone(router[change.type].mutate({ id: change.id, expectedUserId }));
}

/** The first page after a change, until the server's own has come. */
function changed(page: ZavMemoryPage, change: ZavMemoryChange): ZavMemoryPage {
  if (change.type === "settings") return { ...page, enabled: change.enabled };
  if (change.type === "clear") return { ...page, claims: [], events: [], nextCursor: undefined };
  // The page stays as it is here; the claim's new status comes with the list that is read again.
  if (change.type === "disableClaim") return page;
  const isKept = ({ id }: { id: string }) => id !== change.id;
  return { ...page, claims: page.claims.filter(isKept), events: page.events.filter(isKept) };
}

/** What the assistant remembers of one learner. Nothing changes here before the server has confirmed it. */
export function useZavMemory(router: MemoryRouter, expectedUserId: string | undefined) {
  const cache = useQueryClient();
  const [selected, select] = useState<ZavMemoryItem>();
  const [confirmation, confirm] = useState<ZavMemoryChange>();
  const list = useInfiniteQuery(listQuery(router, expectedUserId));
  const evidence = useQuery(evidenceQuery(router, expectedUserId, selected));

  const mutation = useSingleMutation({
    mutationFn: async (change: ZavMemoryChange) => {
      if (!expectedUserId) throw new Error("Sign in to manage memory");
      await send(router, change, expectedUserId);
      // Handed on to the success handler, so that the cache is changed for the user the request
      // was sent for, even if another has since signed in.
      return expectedUserId;
    },
    onSuccess: async (userId, change) => {
      confirm(undefined);
      select(undefined);
      const { queryKey } = listQuery(router, userId);
      // An answer that is on its way would bring back what has just been forgotten.
      await cache.cancelQueries({ queryKey });
      cache.removeQueries({ queryKey: evidenceKey(userId) });
      // The list stays in view: a learner who tidies up would begin at its top again after each deletion.
      cache.setQueryData(queryKey, (list) => {
        // With nothing cached this yields undefined, which leaves the cache untouched.
        const first = list?.pages[0];
        // Pages and their parameters must stay equal in number. If three pages were loaded, one
        // remains, and later summaries are paged in anew from a fresh cursor.
        return first && { pages: [changed(first, change)], pageParams: [undefined] };
      });
      // Awaited, so the change counts as done once the list has been read again; exact keeps other
      // queries under this key out of it.
      await cache.invalidateQueries({ queryKey, exact: true });
    },
  });

  // Claims and the switch are read from the first page, as each page repeats them; joining the
  // claims of two pages would double them. Events differ by page and are joined.
  const pages = list.data?.pages ?? [];
  return {
    list,
    evidence,
    selected,
    select,
    confirmation,
    confirm,
    mutation,
    enabled: pages[0]?.enabled ?? false,
    claims: pages[0]?.claims ?? [],
    events: flattenMobilePages(pages.map(({ events: items }) => ({ items }))),
  };
}
export type ZavMemory = ReturnType<typeof useZavMemory>;
