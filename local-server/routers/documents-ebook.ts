/*
 * Builds the manifest from which a reader loads a book: its layout, contents and checksums, with
 * signed addresses for the package and for each chapter's cues and translation. Everything is
 * taken from one stored book, so the checksums and the objects belong together.
 */
import { z } from "zod";
import { signedObjectUrl, signedUntil } from "../http/signed-urls";
import type { BookObject } from "../reader/book-maker";
import { storedBook, storedBookKey } from "../reader/stored-books";
import { findDocument, requireFound } from "../rules/material-replies";
import { protectedProcedure, refusal } from "../trpc";

/** What the documents' router answers about books. */
export const ebookProcedures = {
  getEbookReaderManifest: protectedProcedure
    .input(z.object({ documentId: z.string(), targetLanguage: z.string().optional() }))
    .query(async ({ ctx, input: { documentId, targetLanguage } }) => {
      const book = await storedBook(requireFound(findDocument(ctx, documentId)));
      if (!book) throw refusal("NOT_FOUND", "This document is no book");
      const { contentChecksum, cueSetChecksum, layout, toc, chapters, translationPolicies } = book;
      const signed = (object: BookObject, kind?: "epub" | "json") => {
        const objectKey = storedBookKey(documentId, object, kind);
        return { objectKey, checksum: object.checksum, url: signedObjectUrl(ctx, objectKey) };
      };
      // A language without a translation policy becomes null, and no chapter gets a translation.
      // The flag translationUnavailable keeps the cases apart: asking for such a language gives
      // null and true, asking for none gives null and false.
      const language = targetLanguage && translationPolicies.has(targetLanguage) ? targetLanguage : null;
      return {
        documentId,
        contentChecksum,
        cueSetChecksum,
        layout,
        toc,
        targetLanguage: language,
        translationPolicyChecksum: language && (translationPolicies.get(language) ?? null),
        translationUnavailable: targetLanguage !== undefined && !language,
        expiresAt: signedUntil(ctx),
        package: signed(book.package, "epub"),
        chapters: chapters.map(({ spineIndex, spineHref, cfiBase, cues, translations }) => {
          // Even a language with a policy can lack a single chapter, which then has null as its
          // translation.
          const translation = language ? translations.get(language) : undefined;
          return {
            spineIndex,
            spineHref,
            cfiBase,
            cues: signed(cues),
            translation: translation ? signed(translation) : null,
          };
        }),
      };
    }),
};
