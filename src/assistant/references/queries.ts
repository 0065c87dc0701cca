/*
 * Builds the two queries behind the references: what a conversation holds, and what can be added
 * to it. Each answer is parsed before it is cached, so components see only the checked shape. The
 * keys contain what the request depends on, which gives each user, session, scope, search and page
 * its own entry.
 */
import { queryOptions } from "@tanstack/react-query";
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { readAnew } from "@/server/cache/read-anew";
import { trpcClient } from "@/server/transport/procedure-client";
import { zavStoredReferenceSchema } from "../records/references";

const { zav } = trpcClient;

const referencesSchema = z.object({ references: listOf(zavStoredReferenceSchema) });

/** The materials that a conversation may read from. */
export const conversationReferencesQuery = (userId?: string, sessionId?: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("conversation-references", userId, sessionId),
    // The fallback satisfies the type of the request; `enabled` keeps the query from starting by
    // itself without a session.
    queryFn: async ({ signal }) =>
      referencesSchema.parse(
        await zav.getConversationReferences.query({ sessionId: sessionId ?? "" }, { signal }),
      ),
    enabled: sessionId !== undefined,
  });

const materialSchema = z.object({
  ref: z.string(),
  material: zavStoredReferenceSchema.extend({ title: z.string() }),
});

/**
 * A missing or malformed `hasMore` becomes false, which ends the paging instead of failing the
 * page.
 */
const materialsSchema = z.object({ items: listOf(materialSchema), hasMore: z.boolean().catch(false) });

export type MaterialChoice = { scope: "favorites" | "personal"; search: string; page: number };

/** What the learner can choose from, a page at a time. */
export const referenceMaterialsQuery = (userId: string | undefined, choice: MaterialChoice) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("reference-materials", userId, choice.scope, choice.search, choice.page),
    queryFn: async ({ signal }) => {
      const { scope, search, page } = choice;
      // An empty search is sent as undefined, so the request then has no query.
      const request = { scope, query: search || undefined, page };
      return materialsSchema.parse(await zav.listReferenceMaterials.query(request, { signal }));
    },
    ...readAnew,
  });
