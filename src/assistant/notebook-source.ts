import { queryOptions } from "@tanstack/react-query";
import { z } from "zod";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";

const replySchema = z.object({
  notebookSource: z.object({ messageId: z.string(), text: z.string() }).optional().catch(undefined),
});

/** Which message a note was saved from, and the words that were saved; null where nothing is known of it. */
export const notebookSourceQuery = (userId?: string, sessionId?: string, sourceId?: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("notebook-source", userId, sessionId, sourceId),
    queryFn: async ({ signal }) => {
      if (!sessionId || !sourceId) throw new Error("Zav source is unavailable");
      const reply = await trpcClient.zav.sessionInfo.query({ id: sessionId, sourceId }, { signal });
      return replySchema.parse(reply).notebookSource ?? null;
    },
    enabled: Boolean(userId && sessionId && sourceId),
  });
