/*
 * Keeps each learner's bookmarks in books, with new ones at the front. All three procedures work
 * on the list from bookmarksOf, and saving and deleting change it in place, so it has to be the
 * stored list and not a copy.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { ebookLocatorSchema } from "../../src/model/ebook-locator";
import { recordsOf } from "../records/per-user";
import { findDocument, requireFound } from "../rules/material-replies";
import { paged, pageInput } from "../rules/paging";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

const bookmarksOf = ({ world, user }: LearnerContext) => recordsOf(world.ebookBookmarks, user.id, () => []);

const place = z.object({ documentId: z.string(), ebookLocator: ebookLocatorSchema });

export const ebookBookmarksRouter = router({
  /** Those of one version of a book: in another one their places mean nothing. */
  list: protectedProcedure
    .input(pageInput.extend({ documentId: z.string(), contentChecksum: z.string() }))
    .query(({ ctx, input }) => {
      // The version is compared before paging, so the pages count only bookmarks of the edition
      // asked for.
      const found = bookmarksOf(ctx).filter(
        ({ documentId, ebookLocator }) =>
          documentId === input.documentId && ebookLocator.contentChecksum === input.contentChecksum,
      );
      return paged(found, input);
    }),

  /** A second one at the same place renames the first. */
  save: protectedProcedure
    .input(place.extend({ label: z.string().trim().min(1).max(160) }))
    .mutation(({ ctx, input: { documentId, ebookLocator, label } }) => {
      requireFound(findDocument(ctx, documentId));
      const all = bookmarksOf(ctx);
      const known = all.find(
        (bookmark) => bookmark.documentId === documentId && bookmark.ebookLocator.cfi === ebookLocator.cfi,
      );
      // A known bookmark keeps its id and its position in the list; only the label and the locator
      // are replaced.
      if (known) Object.assign(known, { label, ebookLocator });
      else all.unshift({ id: `ebm_${randomUUID()}`, documentId, label, ebookLocator });
    }),

  delete: protectedProcedure.input(place.extend({ id: z.string() })).mutation(({ ctx, input }) => {
    const all = bookmarksOf(ctx);
    // The id and the document must both fit; the locator sent along is not compared.
    const index = all.findIndex(({ id, documentId }) => id === input.id && documentId === input.documentId);
    // Without this stop, splice(-1, 1) would remove the last bookmark of the list.
    if (index === -1) throw refusal("NOT_FOUND", "There is no such bookmark");
    all.splice(index, 1);
  }),
});
