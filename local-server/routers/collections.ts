/*
 * Serves the reading side of collections and joins it with the content and editing procedures into
 * one router. Both lists run through the same function and differ only in the owner they ask for.
 * There the collections are filtered, sorted and cut to a page before replies are built, so only
 * the items on the page cost a reply.
 */
import { z } from "zod";
import { collectionReply, findCollection } from "../rules/collection-replies";
import { matches } from "../rules/material-filters";
import { requireFound } from "../rules/material-replies";
import { paged, pageInput, sorted, sortInput } from "../rules/paging";
import { type LearnerContext, protectedProcedure, router } from "../trpc";
import { collectionContentProcedures } from "./collection-content";
import { collectionEditingProcedures } from "./collection-editing";

const type = z.enum(["video", "audio", "book", "document"]).optional();
const listInput = pageInput.extend({
  search: z.string().max(300).optional(),
  filters: z.object({ type }).optional(),
  includeEpisodes: z.boolean(),
  sort: sortInput,
});

function list(context: LearnerContext, ownerId: string | null, input: z.infer<typeof listInput>) {
  const wanted = input.filters?.type;
  // The owner is compared strictly: null selects the collections that have no owner, not those of
  // everybody. Without a type, all types pass.
  const found = context.world.collections.filter(
    (collection) =>
      collection.ownerId === ownerId &&
      (!wanted || collection.type === wanted) &&
      matches(collection, { query: input.search }),
  );
  const { list, ...page } = paged(sorted(found, input.sort), input);
  return { ...page, list: list.map((item) => collectionReply(context, item, input.includeEpisodes)) };
}

/**
 * The spreads come first, so a procedure named below would replace one of the same name from them.
 */
export const collectionsRouter = router({
  ...collectionContentProcedures,
  ...collectionEditingProcedures,
  list: protectedProcedure.input(listInput).query(({ ctx, input }) => list(ctx, null, input)),
  listMine: protectedProcedure.input(listInput).query(({ ctx, input }) => list(ctx, ctx.user.id, input)),
  get: protectedProcedure
    .input(z.object({ id: z.string(), includeEpisodes: z.boolean().default(false) }))
    .query(({ ctx, input }) =>
      collectionReply(ctx, requireFound(findCollection(ctx, input.id)), input.includeEpisodes),
    ),
});
