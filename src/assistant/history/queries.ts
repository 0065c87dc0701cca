/*
 * Reads the earlier conversations page by page, and pins, renames or deletes one of them. The
 * lists share a key prefix whatever their context or search, and a change relies on that: its
 * success rewrites the row in the cached lists and then tells the caller, and its end, good or
 * bad, has them read again.
 */
import { type InfiniteData, infiniteQueryOptions, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { changeRows } from "@/server/cache/paging";
import { mobileZavHistoryKey } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { deletedOrGone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import type { ZavContext } from "../records/contexts";

const { zav } = trpcClient;

/**
 * The id is required, whereas a missing or malformed title or flag falls back to a plain value, so
 * one odd field doesn't cost the learner the row.
 */
const conversationSchema = z.object({
  id: z.string(),
  title: z.string().catch(""),
  pinned: z.boolean().catch(false),
  /** It reads from materials of the learner. */
  hasReferences: z.boolean().catch(false),
});
export type EarlierConversation = z.infer<typeof conversationSchema>;

const pageSchema = z.object({ items: listOf(conversationSchema), nextCursor: z.string().nullish() });

/** Earlier conversations: those about the sentence where one is open, else all. */
export const historyQuery = (opened: ZavContext, search: string) => {
  // Only a sentence narrows the list. The other contexts share the key part "all", and so one
  // cached list for each search.
  const context = opened.type === "sentence" ? { type: opened.type, id: opened.id } : undefined;
  return infiniteQueryOptions({
    ...readAnew,
    queryKey: [...mobileZavHistoryKey, context ?? "all", search],
    queryFn: async ({ pageParam: cursor, signal }) => {
      const request = { context, search: search || undefined, limit: 30, cursor };
      return pageSchema.parse(await zav.history.query(request, { signal }));
    },
    initialPageParam: undefined as string | undefined,
    // A null or undefined cursor tells the query that there is no further page, so the server may
    // end the list either way.
    getNextPageParam: ({ nextCursor }) => nextCursor,
  });
};

export type HistoryChange = { conversation: EarlierConversation } & (
  | { kind: "pin" | "delete" }
  | { kind: "rename"; title: string }
);

function send(change: HistoryChange): Promise<unknown> {
  const { id, pinned } = change.conversation;
  // Sends the wanted state and not a toggle: an unpinned conversation sends true, and the same
  // change sent twice sends true twice.
  if (change.kind === "pin") return zav.pin.mutate({ id, pinned: !pinned });
  if (change.kind === "rename") return zav.rename.mutate({ id, title: change.title });
  return deletedOrGone(zav.delete.mutate({ id }));
}

/**
 * Gives the rows that take the place of a listed one: itself if it is another conversation, an
 * altered copy after a rename or pin, none after a deletion. The pin is inverted from the change
 * and not from the listed row, so that the lists agree with what send asked for.
 */
const after = (change: HistoryChange) => (listed: EarlierConversation) => {
  if (listed.id !== change.conversation.id) return [listed];
  if (change.kind === "rename") return [{ ...listed, title: change.title }];
  return change.kind === "pin" ? [{ ...listed, pinned: !change.conversation.pinned }] : [];
};

/** Pins, renames or deletes a conversation. The lists show it at once, and are read again behind the learner's back. */
export function useHistoryChange(onChanged: (change: HistoryChange) => void) {
  const queryClient = useQueryClient();
  const lists = { queryKey: mobileZavHistoryKey };
  return useSingleMutation({
    mutationFn: send,
    onSuccess(_, change) {
      queryClient.setQueriesData<InfiniteData<z.infer<typeof pageSchema>>>(lists, (list) =>
        changeRows(list, after(change)),
      );
      // Comes after the lists are rewritten, so whatever the caller does now finds the change
      // already in them.
      onChanged(change);
    },
    // After a failure, too: perhaps only the answer was lost, or another device has changed the conversation.
    onSettled: () => void queryClient.invalidateQueries(lists),
  });
}
