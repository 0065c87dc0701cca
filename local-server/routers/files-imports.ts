/*
 * Reserves and gives up upload places for imported media and documents, as a set of procedures
 * that filesRouter spreads into itself. Reserving depends on the kind, while discarding goes by
 * the object key alone, so both discarding procedures do the same.
 */
import { z } from "zod";
import { discardUpload, reserveUpload, uploadInput } from "../rules/import-uploads";
import { protectedProcedure } from "../trpc";

const objectInput = z.object({ objectKey: z.string() });

/** What the files' router answers about places for imports. */
export const importUploadProcedures = {
  createMyMediaUpload: protectedProcedure
    .input(uploadInput)
    .mutation(({ ctx, input }) => reserveUpload(ctx, "media", input)),
  createMyDocumentUpload: protectedProcedure
    .input(uploadInput)
    .mutation(({ ctx, input }) => reserveUpload(ctx, "document", input)),
  discardMyMediaUpload: protectedProcedure
    .input(objectInput)
    .mutation(({ ctx, input }) => discardUpload(ctx, input.objectKey)),
  discardMyDocumentUpload: protectedProcedure
    .input(objectInput)
    .mutation(({ ctx, input }) => discardUpload(ctx, input.objectKey)),
};
