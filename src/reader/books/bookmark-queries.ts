/*
 * Reads the bookmarks of a book page by page, and saves or deletes them. The list is cached by
 * document and checksum. Both mutations run through one shared hook, which marks that list as
 * stale once they settle, so the next read and not the mutation's reply brings the change in.
 */
import { infiniteQueryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { type EbookLocator, ebookLocatorSchema } from "@/model/ebook-locator";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";

const bookmarkSchema = z.object({ id: z.string(), label: z.string(), ebookLocator: ebookLocatorSchema });
export type EbookBookmark = z.infer<typeof bookmarkSchema>;

const pageSchema = z.object({
  list: listOf(bookmarkSchema),
  page: z.number(),
  limit: z.number(),
  total: z.number(),
});

export const longestBookmarkLabel = 160;
const pageSize = 20;

/**
 * The checksum keeps the lists of two versions of a book apart. Query and mutations have to build
 * the key here, or a change would not reach the list.
 */
const bookmarksKey = (documentId: string, contentChecksum: string) => [
  ...mobileQueryKeys.ebookBookmarks,
  documentId,
  contentChecksum,
];

/** The learner's bookmarks in one version of a book. Another device may have added some, so they are never fresh. */
export const ebookBookmarksQuery = (documentId: string, contentChecksum: string) =>
  infiniteQueryOptions({
    queryKey: bookmarksKey(documentId, contentChecksum),
    queryFn: async ({ pageParam, signal }) =>
      pageSchema.parse(
        await trpcClient.ebookBookmarks.list.query(
          { documentId, contentChecksum, page: pageParam, limit: pageSize },
          { signal },
        ),
      ),
    initialPageParam: 1,
    // With 45 bookmarks and a limit of 20, pages 1 and 2 lead on (20 and 40 are below 45) and page
    // 3 ends the list. Exactly 40 end at page 2, without an empty third request. The limit is the
    // one in the reply, not `pageSize`.
    getNextPageParam: ({ page, limit, total }) => (page * limit < total ? page + 1 : undefined),
    ...readAnew,
  });

type Place = { documentId: string; ebookLocator: EbookLocator };

/**
 * Each input has to carry its place, because the key of the list to refresh is taken from it. The
 * refresh is not awaited, so the mutation settles without waiting for the new list.
 */
function useBookmarkMutation<Input extends Place>(run: (input: Input) => Promise<unknown>) {
  const client = useQueryClient();
  return useSingleMutation({
    mutationFn: run,
    // Also after a failure: the answer may have been lost.
    onSettled: (_, __, { documentId, ebookLocator }) =>
      void client.invalidateQueries({ queryKey: bookmarksKey(documentId, ebookLocator.contentChecksum) }),
  });
}

/** A name for a place. A second one for the same place replaces the first. */
export const useSaveEbookBookmark = () =>
  useBookmarkMutation((input: Place & { label: string }) => trpcClient.ebookBookmarks.save.mutate(input));

/**
 * The place is needed beside the id: without it the shared hook could not tell which list to
 * refresh.
 */
export const useDeleteEbookBookmark = () =>
  useBookmarkMutation((input: Place & { id: string }) =>
    deletedOrGone(trpcClient.ebookBookmarks.delete.mutate(input)),
  );
