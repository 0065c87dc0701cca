import { infiniteQueryOptions, queryOptions, useMutation, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";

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

const notionPagesSchema = z.looseObject({
  status: z.string(),
  message,
  pages: listOf(z.looseObject({ id: z.string(), title: z.string() })).optional(),
  nextCursor: cursor,
});

export const notionStatusQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.connections(userId, "notion"),
    queryFn: async () =>
      notionStatusSchema.parse(await trpcClient.storageConnections.getNotionStatus.query()),
  });

export const notionPagesQuery = (userId: string, query: string) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.connections(userId, "notion", "pages", query),
    queryFn: async ({ pageParam }) =>
      notionPagesSchema.parse(
        await trpcClient.storageConnections.searchNotionPages.query({
          query,
          cursor: pageParam || undefined,
        }),
      ),
    initialPageParam: "",
    getNextPageParam: ({ status, nextCursor }) => (status === "success" && nextCursor) || undefined,
    retry: false,
  });

/** Null clears the default page. */
export function useSetNotionPage(userId: string) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: (target: string | null): Promise<unknown> =>
      trpcClient.storageConnections.setNotionDefaultPage.mutate({ target }),
    onSuccess: () => {
      void cache.invalidateQueries({ queryKey: mobileQueryKeys.connections(userId, "notion") });
    },
  });
}

const placeSchema = z.looseObject({ id: z.string(), displayName: z.string() });

const oneNoteStatusSchema = z.looseObject({
  status: z.string(),
  accountId: z.string().optional().catch(undefined),
  defaultSection: placeSchema.nullish(),
  defaultSectionUnavailable: z.boolean().optional().catch(undefined),
});

const oneNotePlacesSchema = z.looseObject({ items: listOf(placeSchema), nextCursor: cursor });

export const oneNoteStatusQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.connections(userId, "onenote", "status"),
    queryFn: async () =>
      oneNoteStatusSchema.parse(await trpcClient.storageConnections.getOneNoteStatus.query()),
  });

/** The notebooks of an account, or the sections of one of them. */
export const oneNotePlacesQuery = (userId: string, accountId: string | undefined, notebookId?: string) =>
  infiniteQueryOptions({
    queryKey: mobileQueryKeys.connections(userId, "onenote", "locations", accountId, notebookId),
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
  return useMutation({
    mutationFn: async (sectionId: string | null): Promise<unknown> => {
      if (!accountId) throw new Error("OneNote connection is unavailable");
      return trpcClient.storageConnections.setOneNoteDefaultSection.mutate({ accountId, sectionId });
    },
    onSuccess: () => {
      void cache.invalidateQueries({ queryKey: oneNoteStatusQuery(userId).queryKey });
    },
  });
}
