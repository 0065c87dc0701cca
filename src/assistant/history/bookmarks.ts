/*
 * Reads the marked questions of one conversation and changes a mark, both through one cache entry.
 * The query parses the server's list under a key made of user and session. The mutation sends one
 * change and, from the server's parsed answer, rewrites that same entry, so a reader of the query
 * sees the new mark without another request.
 */
import { queryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { trpcClient } from "@/server/transport/procedure-client";

const { bookmarks } = trpcClient.zav;

const bookmarkSchema = z.object({ messageId: z.string() });
const changeSchema = bookmarkSchema.extend({ saved: z.boolean() });

/** The questions of a conversation that the learner has marked. */
export const bookmarksQuery = (userId?: string, sessionId?: string) =>
  queryOptions({
    ...readAnew,
    queryKey: mobileQueryKeys.zav("bookmarks", userId, sessionId),
    queryFn: async ({ signal }) =>
      listOf(bookmarkSchema).parse(await bookmarks.list.query({ sessionId: sessionId ?? "" }, { signal })),
    enabled: Boolean(userId && sessionId),
  });

export function useBookmarkChange(userId?: string, sessionId?: string) {
  const queryClient = useQueryClient();
  const { queryKey } = bookmarksQuery(userId, sessionId);
  return useSingleMutation({
    mutationFn: async (change: z.infer<typeof changeSchema>) => {
      // The query is merely switched off without a session, but a mutation can still be called, so
      // it refuses here and fails like any other change.
      if (!sessionId) throw new Error("Conversation is not saved");
      return changeSchema.parse(await bookmarks.set.mutate({ sessionId, ...change }));
    },
    // A list that was asked for before the change would take it back.
    onMutate: () => queryClient.cancelQueries({ queryKey }),
    // The message is taken out before it is put back, so saving it twice leaves one entry: with
    // [a, b], saving a gives [b, a], and removing it gives [b].
    onSuccess: ({ messageId, saved }) =>
      queryClient.setQueryData(queryKey, (marked = []) => [
        ...marked.filter((bookmark) => bookmark.messageId !== messageId),
        ...(saved ? [{ messageId }] : []),
      ]),
  });
}
