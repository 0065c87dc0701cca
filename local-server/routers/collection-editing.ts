/*
 * Lets learners create, change, delete and fill the collections they own. Input is checked against
 * the zod shapes at the top; then every change to an existing collection named by its id first
 * passes requireOwnCollection, and the record it returns is written to in place. Episode and
 * document variants differ only in their field names and meet in the same add, remove and move
 * helpers. A change ends with touch, and creating or updating also answers with the collection as
 * it now stands.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { contentTagAssignmentLimit } from "../../src/model/content-tags";
import { materialKinds } from "../../src/model/material-kind";
import { collectionReply } from "../rules/collection-replies";
import { membershipsOf, requireOwnCollection, touch } from "../rules/own-collections";
import { changedCover, placeInCollections } from "../rules/own-material";
import { type LearnerContext, protectedProcedure, refusal } from "../trpc";

/**
 * Shared by createMine and updateMine, which adds the id. The title is trimmed before its length
 * is measured, so one made of spaces alone is refused.
 */
const form = z.object({
  title: z.string().trim().min(1).max(500),
  type: z.enum(["video", "audio", "book", "document"]),
  cover: z.string().nullable(),
  coverObjectKey: z.string().optional(),
  subtitle: z.string(),
  description: z.string(),
  language: z.string(),
  tags: z.array(z.string()).max(contentTagAssignmentLimit).optional(),
});

const id = z.string();
/**
 * One call carries 1 to 100 ids. Duplicates pass here and are folded by add.
 */
const ids = z.array(z.string()).min(1).max(100);
const direction = z.enum(["up", "down"]);

function add(context: LearnerContext, collectionId: string, materialIds: string[]) {
  const collection = requireOwnCollection(context, collectionId);
  // A Set keeps the first occurrence, so material already held keeps its place and new ids follow
  // in the order sent: [a, b] plus [b, c, c] gives [a, b, c].
  collection.materialIds = [...new Set([...collection.materialIds, ...materialIds])];
  touch(context, collection);
}

function remove(context: LearnerContext, collectionId: string, materialIds: string[]) {
  const collection = requireOwnCollection(context, collectionId);
  // Ids the collection does not hold are passed over, so repeating a removal succeeds and changes
  // nothing but what touch does.
  collection.materialIds = collection.materialIds.filter((one) => !materialIds.includes(one));
  touch(context, collection);
}

function move(context: LearnerContext, collectionId: string, materialId: string, way: "up" | "down") {
  const collection = requireOwnCollection(context, collectionId);
  const moved = [...collection.materialIds];
  const from = moved.indexOf(materialId);
  if (from < 0) throw refusal("NOT_FOUND", "The collection does not hold this material");
  // Clamped to the ends of the list: with three items, "up" from 0 stays at 0 and "down" from 2
  // stays at 2, without an error.
  const to = Math.min(moved.length - 1, Math.max(0, from + (way === "up" ? -1 : 1)));
  // The inner splice runs first, so the item is already out when it is put back at its new index.
  // In [a, b, c], moving b down leaves [a, c] and then inserts at 2, giving [a, c, b].
  moved.splice(to, 0, ...moved.splice(from, 1));
  collection.materialIds = moved;
  touch(context, collection);
}

export const collectionEditingProcedures = {
  createMine: protectedProcedure.input(form).mutation(({ ctx, input }) => {
    const { cover, coverObjectKey, tags = [], ...fields } = input;
    const date = new Date(ctx.now()).toISOString();
    // The two cover inputs merge into one field: coverObjectKey wins when given, and an empty
    // cover is stored as null.
    const collection = {
      ...fields,
      id: `col_${randomUUID().replaceAll("-", "")}`,
      cover: coverObjectKey ?? (cover || null),
      tags,
      ownerId: ctx.user.id,
      isDefault: false,
      materialIds: [],
      createdAt: date,
      updatedAt: date,
    };
    ctx.world.collections.push(collection);
    return collectionReply(ctx, collection, false);
  }),

  updateMine: protectedProcedure.input(form.extend({ id })).mutation(({ ctx, input }) => {
    const { id, cover, coverObjectKey, tags, ...fields } = input;
    const collection = requireOwnCollection(ctx, id);
    if (collection.isDefault) throw refusal("BAD_REQUEST", "The default collection stays as it is");
    // Sending the unchanged type passes even for a filled collection; only a different one needs
    // the collection to be empty.
    if (fields.type !== collection.type && collection.materialIds.length > 0)
      throw refusal("BAD_REQUEST", "Only an empty collection can change its type");
    // Both refusals come before this write, so a refused update changes nothing. Missing tags keep
    // the old ones, while an empty array clears them. The arguments are evaluated before
    // Object.assign writes, so changedCover still sees the old cover.
    Object.assign(collection, fields, {
      tags: tags ?? collection.tags,
      cover: changedCover(ctx, collection, cover, coverObjectKey),
    });
    touch(ctx, collection);
    return collectionReply(ctx, collection, false);
  }),

  deleteMine: protectedProcedure
    .input(z.object({ id, confirmMembershipRemoval: z.boolean().default(false) }))
    .mutation(({ ctx, input }) => {
      const collection = requireOwnCollection(ctx, input.id);
      if (collection.isDefault) throw refusal("BAD_REQUEST", "The default collection stays");
      // An empty collection goes at once. One with material answers CONFLICT until the call comes
      // with confirmMembershipRemoval set to true.
      if (collection.materialIds.length > 0 && !input.confirmMembershipRemoval)
        throw refusal("CONFLICT", "The collection still holds material");
      // Compares by identity, which relies on requireOwnCollection returning the stored object and
      // not a copy.
      ctx.world.collections = ctx.world.collections.filter((other) => other !== collection);
    }),

  addEpisodesMine: protectedProcedure
    .input(z.object({ id, episodeIds: ids }))
    .mutation(({ ctx, input }) => add(ctx, input.id, input.episodeIds)),
  addDocumentsMine: protectedProcedure
    .input(z.object({ id, documentIds: ids }))
    .mutation(({ ctx, input }) => add(ctx, input.id, input.documentIds)),
  removeEpisodesMine: protectedProcedure
    .input(z.object({ id, episodeIds: ids }))
    .mutation(({ ctx, input }) => remove(ctx, input.id, input.episodeIds)),
  removeDocumentsMine: protectedProcedure
    .input(z.object({ id, documentIds: ids }))
    .mutation(({ ctx, input }) => remove(ctx, input.id, input.documentIds)),
  moveEpisodeMine: protectedProcedure
    .input(z.object({ id, episodeId: z.string(), direction }))
    .mutation(({ ctx, input }) => move(ctx, input.id, input.episodeId, input.direction)),
  moveDocumentMine: protectedProcedure
    .input(z.object({ id, documentId: z.string(), direction }))
    .mutation(({ ctx, input }) => move(ctx, input.id, input.documentId, input.direction)),

  saveMaterialMemberships: protectedProcedure
    .input(z.object({ kind: z.enum(materialKinds), id, collectionIds: z.array(z.string()) }))
    .mutation(({ ctx, input }) => {
      // The memberships are read only after placing, so the reply shows the new state. The kind is
      // needed for that reading alone.
      placeInCollections(ctx, input.id, input.collectionIds);
      return membershipsOf(ctx, input.kind, input.id);
    }),
};
