/*
 * Lists what is in a collection, and what could be put into it, one page at a time. The listings
 * of items work on ids: they look up the collection, order and filter its ids, cut out the page,
 * and only then build rows with episode or document and progress. Material that no longer exists
 * keeps its row, with null in place of the content, so callers must expect that. Shows are not
 * stored with the collection but read from the ids of its episodes.
 */
import { z } from "zod";
import { materialKinds } from "../../src/model/material-kind";
import { series } from "../records/catalogue-series";
import type { Collection } from "../records/collections";
import { findCollection } from "../rules/collection-replies";
import { matches } from "../rules/material-filters";
import {
  coverUrl,
  documentReply,
  episodeReply,
  findDocument,
  findEpisode,
  progressOf,
  requireFound,
} from "../rules/material-replies";
import { manageableMaterials, membershipsOf, requireOwnCollection } from "../rules/own-collections";
import { paged, pageInput } from "../rules/paging";
import { type LearnerContext, protectedProcedure } from "../trpc";

const contentInput = pageInput.extend({ id: z.string(), search: z.string().max(300).default("") });
/**
 * The defaults make a plain request list everything in the collection's own order, without the
 * summary of shows.
 */
const itemsInput = contentInput.extend({
  order: z.enum(["manual", "recent"]).default("manual"),
  playlistId: z.string().optional(),
  includePlaylists: z.boolean().default(false),
});

/** The ids in the order asked for; material that is gone has nothing that a search could find. */
function chosenIds<Item extends Parameters<typeof matches>[0]>(
  { materialIds }: Collection,
  { search, order }: z.infer<typeof itemsInput>,
  find: (id: string) => Item | undefined,
) {
  // "Recent" is the stored order turned round, not a sort by date. `toReversed` copies, so the
  // collection keeps its order.
  const ids = order === "recent" ? materialIds.toReversed() : materialIds;
  return ids.filter((id) => {
    const item = find(id);
    return item ? matches(item, { query: search }) : !search.trim();
  });
}

/** The show that an episode was taken from, as the id of the episode tells it. */
function playlistOf(episodeId: string) {
  // For `epi_s8n2` the number is 8, which picks `series[7]` and gives the id `pls_8`. An id of
  // another form, such as `epi_b21`, or a number beyond the series gives an empty list.
  const number = /^epi_s(\d+)n/.exec(episodeId)?.[1];
  const show = number && series[Number(number) - 1];
  return show ? [{ id: `pls_${number}`, title: show.by }] : [];
}

/**
 * Counts episodes per show, in the order in which the shows first appear. Ids from shows 8, 2 and
 * 8 give `pls_8` with 2 and `pls_2` with 1.
 */
function playlistsOf({ materialIds }: Collection) {
  const counts = new Map<string, { id: string; title: string; count: number }>();
  for (const { id, title } of materialIds.flatMap(playlistOf))
    counts.set(id, { id, title, count: (counts.get(id)?.count ?? 0) + 1 });
  // With a single show there is nothing to choose between, so the list stays empty.
  return counts.size > 1 ? [...counts.values()] : [];
}

/**
 * Episode and progress are looked up separately, so either can be null without the other.
 */
function episodeRow(context: LearnerContext, id: string) {
  const episode = findEpisode(context, id);
  const progress = progressOf(context, "episode", id);
  return {
    id: `row_${id}`,
    episodeId: id,
    episode: episode ? episodeReply(context, episode) : null,
    progress: progress ? { progressPercent: progress.percent, positionMs: progress.positionMs ?? 0 } : null,
    playlists: playlistOf(id),
  };
}

export const collectionContentProcedures = {
  listItems: protectedProcedure.input(itemsInput).query(({ ctx, input }) => {
    const collection = requireFound(findCollection(ctx, input.id));
    // The show is filtered before paging, so that the total and the pages count matching episodes
    // only. The summary of shows, by contrast, is taken from the whole collection and does not
    // shrink with search or filter.
    const ids = chosenIds(collection, input, (id) => findEpisode(ctx, id)).filter(
      (id) => !input.playlistId || playlistOf(id).some((playlist) => playlist.id === input.playlistId),
    );
    const { list, ...page } = paged(ids, input);
    return {
      ...page,
      list: list.map((id) => episodeRow(ctx, id)),
      playlists: input.includePlaylists ? playlistsOf(collection) : [],
    };
  }),

  listDocumentItems: protectedProcedure.input(itemsInput).query(({ ctx, input }) => {
    const collection = requireFound(findCollection(ctx, input.id));
    const { list, ...page } = paged(
      chosenIds(collection, input, (id) => findDocument(ctx, id)),
      input,
    );
    return {
      ...page,
      list: list.map((id) => {
        // Looked up again by id, since the search above passes on ids alone. A document that is
        // gone gives null here but still has its row.
        const document = findDocument(ctx, id);
        const progress = progressOf(ctx, "document", id);
        return {
          documentId: id,
          document: document ? documentReply(ctx, document) : null,
          progress: progress ? { progressPercent: progress.percent } : null,
        };
      }),
    };
  }),

  listManageableMaterials: protectedProcedure.input(contentInput).query(({ ctx, input }) => {
    const all = manageableMaterials(ctx, requireOwnCollection(ctx, input.id));
    // Whatever comes beside `item` is handed on in the row as it is. Episodes have a `name` and
    // documents a `title`, which is how the row tells them apart.
    const { list, ...page } = paged(
      all.filter(({ item }) => matches(item, { query: input.search })),
      input,
    );
    return {
      ...page,
      list: list.map(({ item, ...state }) => ({
        ...state,
        id: item.id,
        title: "name" in item ? item.name : item.title,
        cover: coverUrl(ctx, item),
        level: item.level,
        tags: item.tags,
      })),
    };
  }),

  materialMemberships: protectedProcedure
    .input(z.object({ kind: z.enum(materialKinds), id: z.string() }))
    .query(({ ctx, input }) => membershipsOf(ctx, input.kind, input.id)),
};
