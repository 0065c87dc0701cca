/*
 * Starts imports of episodes and documents and lets the learner list, retry and delete them. Both
 * routers take their common procedures from taskProcedures, bound to one kind. An import from a
 * file first passes requireUpload, then becomes a task through startImport, and last its upload is
 * marked as submitted. A video import has no upload and starts from the canonical form of its
 * address.
 */
import { z } from "zod";
import { canonicalizeSource } from "../../src/imports/source-rules";
import { documentFormatFromFileName } from "../../src/model/document-file-names";
import type { ImportTask } from "../records/imports";
import { deleteImport, importTaskReply, importTasks, retryImport, startImport } from "../rules/import-tasks";
import {
  findUpload,
  hasArrived,
  type ImportContext,
  submissionStatus,
  uploadInput,
} from "../rules/import-uploads";
import { paged, pageInput } from "../rules/paging";
import { protectedProcedure, refusal, router } from "../trpc";

const idInput = z.object({ id: z.string() });
const submissionInput = uploadInput.extend({ contentType: z.string(), objectKey: z.string() });

/**
 * The kind is fixed when a router is built, so a client cannot choose it and each router passes on
 * its own kind alone.
 */
const taskProcedures = (kind: ImportTask["kind"]) => ({
  listMine: protectedProcedure.input(pageInput).query(async ({ ctx, input }) => {
    // The tasks have to be awaited before they can be cut into pages; replies are then built for
    // the shown ones.
    const { list, ...page } = paged(await importTasks(ctx, kind), input);
    return { ...page, list: list.map((task) => importTaskReply(ctx, task)) };
  }),
  retryMine: protectedProcedure.input(idInput).mutation(({ ctx, input }) => retryImport(ctx, kind, input.id)),
  deleteMine: protectedProcedure
    .input(idInput)
    .mutation(({ ctx, input }) => deleteImport(ctx, kind, input.id)),
  localSubmissionStatus: protectedProcedure
    .input(z.object({ objectKey: z.string() }))
    .query(({ ctx, input }) => submissionStatus(ctx, input.objectKey)),
});

/** The uploaded file that a submission names, if it is there and the same. */
async function requireUpload(context: ImportContext, input: z.infer<typeof submissionInput>) {
  const upload = findUpload(context, input.objectKey);
  if (!upload) throw refusal("NOT_FOUND", "There is no such upload");
  // Both hash and size must equal those of the reserved upload, so a key cannot be submitted for a
  // different file. This comparison needs no waiting and therefore comes before the check for
  // arrival.
  if (upload.fileHash !== input.fileHash || upload.fileSize !== input.fileSize)
    throw refusal("BAD_REQUEST", "Another file was uploaded there");
  if (!(await hasArrived(context, upload)))
    throw refusal("PRECONDITION_FAILED", "The file has not arrived yet");
  // Callers take the file name and content type from this record and not from the submission,
  // where they are not compared.
  return upload;
}

const videoProcedure = (sourceType: "youtube" | "bilibili") =>
  protectedProcedure.input(z.object({ sourceUrl: z.string() })).mutation(({ ctx, input }) => {
    // Turns an error about the address into a BAD_REQUEST that carries its message. Uncaught, it
    // would reach the client as a failure of the server.
    const url = () => {
      try {
        return canonicalizeSource({ sourceType, sourceUrl: input.sourceUrl }).sourceUrl;
      } catch (error) {
        throw refusal("BAD_REQUEST", (error as Error).message);
      }
    };
    const source = { url: url() };
    // The canonical address also serves as the title, because nothing else about the video is
    // known at this point.
    return startImport(ctx, { kind: "episode", type: "video", title: source.url, source });
  });

export const episodeImportsRouter = router({
  ...taskProcedures("episode"),
  createMineYoutube: videoProcedure("youtube"),
  createMineBilibili: videoProcedure("bilibili"),
  createMineLocal: protectedProcedure.input(submissionInput).mutation(async ({ ctx, input }) => {
    const upload = await requireUpload(ctx, input);
    const { objectKey, fileName: title, contentType } = upload;
    // Everything that is not video counts as audio: "video/mp4" gives "video" and "audio/mpeg"
    // gives "audio".
    const type = contentType.startsWith("video/") ? "video" : "audio";
    const started = startImport(ctx, { kind: "episode", type, title, source: { objectKey } });
    // Set after startImport has returned, so that a refusal thrown there leaves the upload
    // unsubmitted.
    upload.submitted = true;
    return started;
  }),
});

export const documentImportsRouter = router({
  ...taskProcedures("document"),
  createMineLocal: protectedProcedure
    .input(submissionInput.extend({ type: z.enum(["book", "article"]) }))
    .mutation(async ({ ctx, input: { type, ...input } }) => {
      const upload = await requireUpload(ctx, input);
      const { objectKey, fileName: title } = upload;
      // A name without a known format leaves this undefined, which then refuses an article just as
      // a format other than "md" does.
      const format = documentFormatFromFileName(title)?.format;
      if (type === "article" && format !== "md")
        throw refusal("BAD_REQUEST", "Only Markdown can be an article");
      const started = startImport(ctx, { kind: "document", type, title, format, source: { objectKey } });
      upload.submitted = true;
      return started;
    }),
});
