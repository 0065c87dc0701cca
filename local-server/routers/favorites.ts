/*
 * Marks episodes, documents and collections as favorites and lists them. A learner's marks lie in
 * one array under their user id, each with its kind, so the toggles share one function and the
 * lists share favoriteIds. A list runs from ordered ids through the lookup of each item to the
 * filter, the page and the replies. The order is settled before the lookup because it depends on
 * the mark's date and not on the item's own dates.
 */
import { z } from "zod";
import type { Favorite } from "../records/favorites";
import { recordsOf } from "../records/per-user";
import { collectionReply, findCollection } from "../rules/collection-replies";
import {
  type documentFilters,
  documentTypes,
  episodeFilters,
  episodeTypes,
  matches,
} from "../rules/material-filters";
import {
  documentReply,
  episodeReply,
  findDocument,
  findEpisode,
  requireFound,
} from "../rules/material-replies";
import { paged, pageInput, sorted, sortInput } from "../rules/paging";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

/**
 * Query and tags are borrowed from the episode filters for all three lists. The lists that know
 * types add their own type field.
 */
const listInput = pageInput.extend({
  query: episodeFilters.shape.query,
  tags: episodeFilters.shape.tags,
  sort: sortInput,
});

/** A favorite never changes: both orders go by when it was added. */
function favoriteIds(
  { world, user }: LearnerContext,
  kind: Favorite["kind"],
  { sort }: z.infer<typeof listInput>,
) {
  // A learner without marks gets an empty list here, and reading stores nothing for them.
  const found = (world.favorites[user.id] ?? []).filter((favorite) => favorite.kind === kind);
  const dated = found.map(({ id, createdAt }) => ({ id, createdAt, updatedAt: createdAt }));
  return sorted(dated, sort).map(({ id }) => id);
}

/** Asking twice for the same state changes nothing. */
function toggle(
  context: LearnerContext,
  kind: Favorite["kind"],
  ownerId: string | null,
  id: string,
  on: boolean,
) {
  // A null owner means that the material belongs to no learner. The check comes before the wanted
  // state is looked at, so removing a mark from owned material is refused as well.
  if (ownerId !== null) throw refusal("BAD_REQUEST", "Your own material cannot be a favorite");
  // The splice and push below change this array in place, so it has to be the stored one and not a
  // copy.
  const all = recordsOf(context.world.favorites, context.user.id, () => []);
  // Kind and id must both match, as the kinds share the array. No match gives -1.
  const place = all.findIndex((favorite) => favorite.kind === kind && favorite.id === id);
  if (!on && place >= 0) all.splice(place, 1);
  // Adding happens just when no mark exists, so a repeated request keeps the first createdAt and
  // with it the place in the lists.
  if (on && place < 0) all.push({ kind, id, createdAt: new Date(context.now()).toISOString() });
  return { favorited: on };
}

const favorited = z.boolean();

export const favoritesRouter = router({
  toggleEpisode: protectedProcedure
    .input(z.object({ episodeId: z.string(), favorited }))
    .mutation(({ ctx, input }) => {
      // Refuses an unknown episode before a mark is stored. The id and owner are those of the
      // found record.
      const { id, ownerId } = requireFound(findEpisode(ctx, input.episodeId));
      return toggle(ctx, "episode", ownerId, id, input.favorited);
    }),

  toggleDocument: protectedProcedure
    .input(z.object({ documentId: z.string(), favorited }))
    .mutation(({ ctx, input }) => {
      const { id, ownerId } = requireFound(findDocument(ctx, input.documentId));
      return toggle(ctx, "document", ownerId, id, input.favorited);
    }),

  toggleCollection: protectedProcedure
    .input(z.object({ collectionId: z.string(), favorited }))
    .mutation(({ ctx, input }) => {
      const { id, ownerId } = requireFound(findCollection(ctx, input.collectionId));
      return toggle(ctx, "collection", ownerId, id, input.favorited);
    }),

  listEpisodes: protectedProcedure
    .input(listInput.extend({ type: z.enum(episodeTypes).optional() }))
    .query(({ ctx, input }) => {
      // A mark whose episode is no longer found adds an empty array and so drops out of the list.
      // The mark itself stays stored.
      const found = favoriteIds(ctx, "episode", input).flatMap((id) => findEpisode(ctx, id) ?? []);
      // Filtering comes before paging, so that pages are cut from matching episodes alone.
      const { list, ...page } = paged(
        found.filter((episode) => matches(episode, input)),
        input,
      );
      return { ...page, list: list.map((episode) => episodeReply(ctx, episode)) };
    }),

  /** Of the two types asked for here, "document" stands for all that is no book. */
  listDocuments: protectedProcedure
    .input(listInput.extend({ type: z.enum(["book", "document"]).optional() }))
    .query(({ ctx, input: { type, ...input } }) => {
      // Without a type all types stay. "book" keeps just that one; for "document" a type such as
      // "article" stays, since both comparisons are false and therefore equal.
      const types = documentTypes.filter((one) => !type || (one === "book") === (type === "book"));
      const found = favoriteIds(ctx, "document", input).flatMap((id) => findDocument(ctx, id) ?? []);
      // The single type was taken out of the input because the filter works with the list of types
      // instead.
      const filters: z.infer<typeof documentFilters> = { ...input, types };
      const { list, ...page } = paged(
        found.filter((document) => matches(document, filters)),
        input,
      );
      return { ...page, list: list.map((document) => documentReply(ctx, document)) };
    }),

  listCollections: protectedProcedure.input(listInput).query(({ ctx, input }) => {
    const found = favoriteIds(ctx, "collection", input).flatMap((id) => findCollection(ctx, id) ?? []);
    const { list, ...page } = paged(
      found.filter((collection) => matches(collection, input)),
      input,
    );
    return { ...page, list: list.map((collection) => collectionReply(ctx, collection, true)) };
  }),
});
