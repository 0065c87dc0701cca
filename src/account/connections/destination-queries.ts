/*
 * Reads and sets the default place for saving in Notion and OneNote. Each service has a status
 * query, a paged list of places and a mutation that sets or clears the default. Answers pass
 * through a schema before they reach the cache, and a successful change invalidates the cached
 * status so that it is read again.
 */
import { infiniteQueryOptions, queryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { answeredOrDone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";

/**
 * A value of the wrong type becomes undefined here instead of failing the whole answer.
 */
const message = z.string().optional().catch(undefined);
const cursor = z.string().nullish().catch(undefined);

/** Services answer in their own time and words: whatever is unknown counts as "not available". */
const notionStatusSchema = z.looseObject({
  status: z.string(),
  message,
  defaultPage: z
    .looseObject({ id: z.string(), title: z.string(), url: z.string() })
    .nullish()
    .catch(undefined),
  defaultPageUnavailable: z.boolean().optional().catch(undefined),
});
export type NotionStatus = z.infer<typeof notionStatusSchema>;

/**
 * Renames pages to items, and a missing list becomes an empty one, so callers walk Notion pages
 * and OneNote places in the same way.
 */
const notionPagesSchema = z
  .object({
    status: z.string(),
    message,
    pages: listOf(z.object({ id: z.string(), title: z.string() })).optional(),
    nextCursor: cursor,
  })
  .transform(({ pages = [], ...rest }) => ({ ...rest, items: pages }));

const readNotionStatus = async () =>
  notionStatusSchema.parse(await trpcClient.storageConnections.getNotionStatus.query());

export const notionStatusQuery = (userId: string) =>
  queryOptions({ queryKey: mobileQueryKeys.connections(userId, "notion"), queryFn: readNotionStatus });

export const notionPagesQuery = (userId: string, query: string) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.connections(userId, "notion", "pages", query),
    // The first page parameter is an empty string, which is sent as undefined: the first request
    // carries no cursor.
    queryFn: async ({ pageParam }) =>
      notionPagesSchema.parse(
        await trpcClient.storageConnections.searchNotionPages.query({
          query,
          cursor: pageParam || undefined,
        }),
      ),
    initialPageParam: "",
    // Undefined ends the list. Status "success" with cursor "c2" asks for "c2" next; any other
    // status, or a null or empty cursor, stops there.
    getNextPageParam: ({ status, nextCursor }) => (status === "success" && nextCursor) || undefined,
    retry: false,
  });

/** Null clears the default page. */
export function useSetNotionPage(userId: string) {
  const cache = useQueryClient();
  return useSingleMutation({
    // The last function tells whether a status that was read already shows the wanted page. The
    // target may be an id or a URL, so both are compared. For null the test holds when there is no
    // default page, as the missing id turns into null; with page "p1" still set it does not.
    mutationFn: (target: string | null) =>
      answeredOrDone(
        trpcClient.storageConnections.setNotionDefaultPage.mutate({ target }),
        readNotionStatus,
        ({ status, defaultPage, defaultPageUnavailable }) =>
          status === "success" &&
          !defaultPageUnavailable &&
          [defaultPage?.id ?? null, defaultPage?.url].includes(target),
      ),
    // The refetch is not awaited, so the mutation ends without waiting for the new status.
    onSuccess: () => {
      void cache.invalidateQueries({ queryKey: mobileQueryKeys.connections(userId, "notion") });
    },
  });
}

const placeSchema = z.object({ id: z.string(), displayName: z.string() });

const oneNoteStatusSchema = z.looseObject({
  status: z.string(),
  accountId: z.string().optional().catch(undefined),
  defaultSection: placeSchema.nullish(),
  defaultSectionUnavailable: z.boolean().optional().catch(undefined),
});

const oneNotePlacesSchema = z.looseObject({ items: listOf(placeSchema), nextCursor: cursor });

const readOneNoteStatus = async () =>
  oneNoteStatusSchema.parse(await trpcClient.storageConnections.getOneNoteStatus.query());

export const oneNoteStatusQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.connections(userId, "onenote", "status"),
    queryFn: readOneNoteStatus,
  });

/** The notebooks of an account, or the sections of one of them. */
export const oneNotePlacesQuery = (userId: string, accountId: string | undefined, notebookId?: string) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.connections(userId, "onenote", "locations", accountId, notebookId),
    // Without a notebook id the request asks for notebooks, with one for its sections. The empty
    // account id only satisfies the type, since the query does not run by itself until the account
    // is known.
    queryFn: async ({ pageParam }) =>
      oneNotePlacesSchema.parse(
        await trpcClient.storageConnections.listOneNoteLocations.query({
          accountId: accountId ?? "",
          notebookId,
          cursor: pageParam || undefined,
        }),
      ),
    initialPageParam: "",
    getNextPageParam: ({ nextCursor }) => nextCursor || undefined,
    enabled: accountId !== undefined,
  });

/** Null clears the default section. */
export function useSetOneNoteSection(userId: string, accountId: string | undefined) {
  const cache = useQueryClient();
  return useSingleMutation({
    async mutationFn(sectionId: string | null) {
      // Thrown before any request is sent, so a missing or empty account id shows up as an
      // ordinary failed mutation.
      if (!accountId) throw new Error("OneNote connection is unavailable");
      // As with Notion, a status can prove the change. Here only the id is compared: clearing
      // counts as done when no default section is left, since null then equals null.
      return answeredOrDone(
        trpcClient.storageConnections.setOneNoteDefaultSection.mutate({ accountId, sectionId }),
        readOneNoteStatus,
        ({ status, defaultSection, defaultSectionUnavailable }) =>
          status === "success" && !defaultSectionUnavailable && (defaultSection?.id ?? null) === sectionId,
      );
    },
    // Only the status is read again. A new default changes neither the notebooks nor the sections,
    // so those lists stay as they are.
    onSuccess: () => {
      void cache.invalidateQueries({ queryKey: oneNoteStatusQuery(userId).queryKey });
    },
  });
}
