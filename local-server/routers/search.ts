/*
 * Searches the public catalogue or the learner's own material and answers in sections by type.
 * Both procedures gather and filter the items first; search then deals them out to the sections,
 * and section cuts each to a page and builds the replies. A section that was not asked for is
 * still in the reply, but empty, so the shape stays the same for any type.
 */
import { z } from "zod";
import type { Episode, LibraryDocument } from "../records/catalogue";
import { collectionReply } from "../rules/collection-replies";
import { matches } from "../rules/material-filters";
import {
  documentReply,
  episodeReply,
  findDocument,
  findEpisode,
  isFavorite,
} from "../rules/material-replies";
import { paged } from "../rules/paging";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

const sections = ["video", "audio", "book", "document"] as const;
const limit = 20;
/** How many of each type a search over all types shows. */
const preview = 5;

const input = z.object({
  query: z.string().max(300),
  page: z.int().min(1).max(1000).default(1),
});

type Found = Episode | LibraryDocument;

/**
 * Books, videos and audio have sections of their own. Any other type, such as an article, falls
 * under "document", so each item belongs to exactly one section.
 */
function sectionOf(item: Found) {
  if (item.type === "book" || item.type === "video" || item.type === "audio") return item.type;
  return "document" as const;
}

/** Search names the mark of an episode in its own way. */
function foundReply(context: LearnerContext, item: Found) {
  // The title tells the two apart: an item that has one is treated as a document, any other as an
  // episode.
  if ("title" in item) return documentReply(context, item);
  const { isFavorited, ...fields } = episodeReply(context, item);
  return { ...fields, is_favorited: isFavorited };
}

function section<Item>(
  all: Item[],
  shown: boolean,
  page: number | undefined,
  reply: (item: Item) => unknown,
) {
  // The total is 0 here even if items match, so it says nothing about sections that were not asked
  // for.
  if (!shown) return { total: 0, items: [] };
  // With 33 matches, no page gives the first 5 and page 2 gives items 21 to 33. The total is that
  // of all matches either way.
  const { list, total } = paged(all, page ? { page, limit } : { page: 1, limit: preview });
  return { total, items: list.map(reply) };
}

function search(context: LearnerContext, all: Found[], type: string, page: number) {
  // In a search over all types the requested page is ignored and each section shows its preview.
  const one = type === "all" ? undefined : page;
  return Object.fromEntries(
    sections.map((name) => [
      name,
      section(
        all.filter((item) => sectionOf(item) === name),
        type === "all" || type === name,
        one,
        (item) => foundReply(context, item),
      ),
    ]),
  );
}

/** What the learner brought in, made a favorite or began. */
function personalMaterial(context: LearnerContext): Found[] {
  const { world, user } = context;
  const known = [...(world.favorites[user.id] ?? []), ...(world.progress[user.id] ?? [])];
  // Something both begun and marked as a favorite would come up twice without the set.
  const ids = new Set(known.map(({ id }) => id));
  const own = [...world.ownMaterial.episodes, ...world.ownMaterial.documents];
  return [
    ...own.filter(({ ownerId }) => ownerId === user.id),
    ...[...ids].flatMap((id): Found[] => {
      // Material with an owner is left out here, because the learner's own is already in the list
      // above. Ids that neither lookup finds, as for material that is gone, add nothing.
      const item = findEpisode(context, id) ?? findDocument(context, id);
      return item && item.ownerId === null ? [item] : [];
    }),
  ];
}

export const searchRouter = router({
  materials: protectedProcedure
    .input(input.extend({ type: z.enum(["all", ...sections]), scope: z.literal("public") }))
    .query(({ ctx, input: { query, type, page } }) => {
      const { episodes, documents } = ctx.world.catalogue;
      // Episodes stand before documents, but as sections are split by type this order shows just
      // within a section.
      const found = [...episodes, ...documents].filter((item) => matches(item, { query }));
      return { limit, sections: search(ctx, found, type, page) };
    }),

  myMaterials: protectedProcedure
    .input(
      input.extend({
        type: z.enum(["all", ...sections, "collection"]),
        tags: z.array(z.string()).default([]),
      }),
    )
    .query(({ ctx, input: { query, type, page, tags } }) => {
      // One test for materials and collections alike, so query and tags narrow all sections in the
      // same way.
      const fits = (item: Parameters<typeof matches>[0]) => matches(item, { query, tags });
      // Collections count as personal if the learner owns them or has marked them as favorites.
      const collections = ctx.world.collections.filter(
        (one) => fits(one) && (one.ownerId === ctx.user.id || isFavorite(ctx, "collection", one.id)),
      );
      // Collections are handled beside search, which knows the other four sections alone. With the
      // type "collection" it matches none of its names, so those four come back empty and this one
      // is filled.
      return {
        limit,
        sections: {
          ...search(ctx, personalMaterial(ctx).filter(fits), type, page),
          collection: section(
            collections,
            type === "all" || type === "collection",
            type === "all" ? undefined : page,
            (one) => collectionReply(ctx, one, false),
          ),
        },
      };
    }),
});
