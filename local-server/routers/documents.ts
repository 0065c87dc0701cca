/*
 * Lists documents, opens them for reading, records how far a learner has got, and lets owners edit
 * or delete their own. The catalogue and the learners' own documents are separate lists in
 * ctx.world, and each listing filters, sorts and cuts one of them before building replies. Reading
 * and progress go through findDocument, while edits and deletions work on the own documents only.
 * The book procedures are spread into the same router.
 */
import { z } from "zod";
import { signedObjectUrl } from "../http/signed-urls";
import { storedDocument } from "../reader/stored-documents";
import type { LearnerProgress } from "../records/progress";
import { collectionsHolding } from "../rules/collection-replies";
import { documentFilters, matches } from "../rules/material-filters";
import { documentReply, findDocument, progressOf, requireFound } from "../rules/material-replies";
import { changedCover, deleteOwn, editInput, requireOwn } from "../rules/own-material";
import { paged, pageInput, sorted, sortInput } from "../rules/paging";
import { documentProgressInput, saveProgress } from "../rules/save-progress";
import { protectedProcedure, refusal, router } from "../trpc";
import { ebookProcedures } from "./documents-ebook";

const listInput = pageInput.extend({ filters: documentFilters.optional(), sort: sortInput });

/**
 * Flattens the stored place into the reply, the reverse of updateProgress, which gathers those
 * fields into place. A missing checkpoint is told as null.
 */
const documentProgressReply = ({ percent, place, updatedAt, progressCheckpoint }: LearnerProgress) => ({
  percent,
  ...place,
  updatedAt,
  progressCheckpoint: progressCheckpoint ?? null,
});

export const documentsRouter = router({
  ...ebookProcedures,

  listVisible: protectedProcedure.input(listInput).query(({ ctx, input }) => {
    const found = ctx.world.catalogue.documents.filter((document) => matches(document, input.filters));
    const { list, ...page } = paged(sorted(found, input.sort), input);
    return { ...page, list: list.map((document) => documentReply(ctx, document)) };
  }),

  get: protectedProcedure.input(z.object({ id: z.string() })).query(({ ctx, input }) => {
    const document = requireFound(findDocument(ctx, input.id));
    // Progress is kept by kind and id together, hence the "document" here. A document not yet
    // begun gives null in the reply.
    const progress = progressOf(ctx, "document", document.id);
    // What a reader needs. The lists tell more.
    const { id, title, type, format, pageCount, canFavorite, isFavorited } = documentReply(ctx, document);
    return {
      id,
      title,
      type,
      format,
      pageCount,
      canFavorite,
      isFavorited,
      progress: progress ? documentProgressReply(progress) : null,
    };
  }),

  getReaderArtifacts: protectedProcedure
    .input(z.object({ documentId: z.string(), targetLanguage: z.string().optional() }))
    .query(({ ctx, input: { documentId, targetLanguage } }) => {
      const stored = storedDocument(requireFound(findDocument(ctx, documentId)), ctx.origin);
      // The same code as for an unknown document, so only the message tells that the document
      // exists but has no stored text.
      if (!stored) throw refusal("NOT_FOUND", "This document has no text");
      const { sections, source, cues, translations } = stored;
      // Stays undefined both when no language was asked for and when the asked one is missing;
      // translationUnavailable below is true only in the second case.
      const translation = targetLanguage ? translations.get(targetLanguage) : undefined;
      const signed = (objectKey: string) => signedObjectUrl(ctx, objectKey);
      // Source, cues and translation share one shape, so this serves all three.
      const manifest = ({ objectKey, checksum, setChecksum }: typeof source) => ({
        url: signed(objectKey),
        checksum,
        setChecksum,
      });
      const section = ({ sectionKeys }: typeof source, id: string) => signed(sectionKeys.get(id) ?? "");
      // The cues also carry the set checksum of the source, which ties them to the text they were
      // made for. Each entry of readerSections uses one section id to find its address in all
      // three sets.
      return {
        source: manifest(source),
        cues: { ...manifest(cues), sourceChecksum: source.setChecksum },
        cuesUnavailable: false,
        translation: translation ? manifest(translation) : null,
        translationUnavailable: targetLanguage !== undefined && !translation,
        readerSections: sections.map(({ sectionId: id }) => ({
          id,
          source: section(source, id),
          cues: section(cues, id),
          translation: translation ? section(translation, id) : null,
        })),
        mediaBaseUrl: `${ctx.origin}/public`,
        sections: sections.map((entry) => ({ ...entry, pageStart: null, pageEnd: null })),
      };
    }),

  listMine: protectedProcedure.input(listInput).query(({ ctx, input }) => {
    // The list is not split by learner, so the owner must be compared before anything is sorted or
    // counted.
    const own = ctx.world.ownMaterial.documents.filter(
      (document) => document.ownerId === ctx.user.id && matches(document, input.filters),
    );
    const { list, ...page } = paged(sorted(own, input.sort), input);
    return {
      ...page,
      list: list.map((document) => ({
        ...documentReply(ctx, document),
        collections: collectionsHolding(ctx, "document", document.id).map(({ id }) => ({ id })),
      })),
    };
  }),

  updateProgress: protectedProcedure.input(documentProgressInput).mutation(({ ctx, input }) => {
    // What remains after the named fields is the reading place. The kind is taken out so that it
    // does not end up inside the place; it is set to "document" below.
    const { documentId, percent, expectedUpdatedAt, progressCheckpoint, kind: _kind, ...place } = input;
    // Only the refusal matters here: no progress is saved for a document that cannot be found.
    requireFound(findDocument(ctx, documentId));
    const saved = saveProgress(
      ctx,
      { kind: "document", id: documentId, percent, place },
      { expectedUpdatedAt, progressCheckpoint },
    );
    // Answers with the record saveProgress returned and not with the input, so the client gets the
    // updatedAt that counts.
    return documentProgressReply(saved);
  }),

  updateMine: protectedProcedure
    .input(
      editInput.extend({
        title: z.string().trim().min(1),
        author: z.string().nullable(),
        description: z.string().nullable(),
        coverUrl: z.string().nullable(),
      }),
    )
    .mutation(({ ctx, input }) => {
      // Leaving out the level clears it, because it falls back to null, while leaving out the tags
      // keeps the old ones.
      const { id, title, author, description, coverUrl, coverObjectKey, level = null, tags } = input;
      const document = requireOwn(ctx, ctx.world.ownMaterial.documents, id);
      // Null for author or description is stored as an empty string. The new values are worked out
      // before any is written, so changedCover and the tags still read the old document.
      Object.assign(document, {
        title,
        author: author ?? "",
        description: description ?? "",
        level,
        tags: tags ?? document.tags,
        cover: changedCover(ctx, document, coverUrl, coverObjectKey),
        updatedAt: new Date(ctx.now()).toISOString(),
      });
    }),

  deleteMine: protectedProcedure
    .input(z.object({ id: z.string() }))
    .mutation(({ ctx, input: { id } }) =>
      deleteOwn(ctx, { items: ctx.world.ownMaterial.documents, kind: "document", id }),
    ),
});
