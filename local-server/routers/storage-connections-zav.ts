/*
 * Starts drive imports from a card in a conversation and reports how they are getting on. A
 * receipt is kept for each attempt; it holds a task id or an error message for the files handled
 * so far. The query finds the receipts by owner and card, then joins their task ids with the
 * learner's import tasks to show the present state.
 */
import { TRPCError } from "@trpc/server";
import { zavBaiduImportInput } from "../../src/assistant/records/tool-baidu";
import type { CardImport } from "../records/imports";
import { importDriveFile } from "../rules/drive-files";
import { importTasks } from "../rules/import-tasks";
import { findMaterial, materialHref } from "../rules/material-replies";
import { protectedProcedure } from "../trpc";
import { requireDrive } from "./storage-connections-drive";

/**
 * The card knows fewer states than the tasks do: one that ran out of time is shown as failed.
 */
const statuses = {
  pending: "queued",
  processing: "processing",
  succeeded: "succeeded",
  failed: "failed",
  timeout: "failed",
} as const;

/**
 * Files without a message are left out, so those still waiting are not reported as failures.
 */
const failedFiles = ({ files }: CardImport) =>
  files.flatMap(({ fsId, message }) => (message === undefined ? [] : { fsId, message }));

/** Imports of cloud files that begin on a card in a conversation and are followed there. */
export const zavDriveProcedures = {
  zavBaiduCardImports: protectedProcedure
    .input(zavBaiduImportInput.shape.card.unwrap())
    .query(async ({ ctx, input }) => {
      // Message and tool call must both match, and so must the owner, since receipts of all
      // learners lie in one list.
      const receipts = ctx.world.imports.cards.filter(
        ({ ownerId, card }) =>
          ownerId === ctx.user.id &&
          card?.messageId === input.messageId &&
          card.toolCallId === input.toolCallId,
      );
      const taskIds = receipts.flatMap(({ files }) => files.map(({ taskId }) => taskId));
      // Episodes and documents have separate tasks, and a card may have started either, so both
      // are fetched before filtering by id.
      const tasks = [...(await importTasks(ctx, "episode")), ...(await importTasks(ctx, "document"))];
      return {
        rows: tasks
          .filter(({ id }) => taskIds.includes(id))
          .map(({ id, title, kind, status, resourceId }) => {
            // A task without a resource yet is looked up under an empty id; the link is made only
            // when some material is found.
            const material = findMaterial[kind](ctx, resourceId ?? "");
            return { id, title, status: statuses[status], href: material && materialHref(material) };
          }),
        receipts: receipts.map((receipt) => ({
          fsIds: receipt.files.map(({ fsId }) => fsId),
          state: receipt.state,
          createdAt: receipt.createdAt,
          outcome: { failedFiles: failedFiles(receipt) },
        })),
      };
    }),

  /** The same attempt is one import, and a file that is imported already is found again. */
  createZavBaiduImports: protectedProcedure.input(zavBaiduImportInput).mutation(async ({ ctx, input }) => {
    const { attemptId, card, accountId, files } = input;
    requireDrive(ctx, accountId);
    const { cards } = ctx.world.imports;
    // An attempt is recognised only if it has an id; without one every call makes a new receipt. A
    // repeat gets the failures noted up to that moment.
    const known = cards.find(
      (each) => attemptId && each.attemptId === attemptId && each.ownerId === ctx.user.id,
    );
    if (known) return { failedFiles: failedFiles(known) };
    const receipt: CardImport = {
      ownerId: ctx.user.id,
      attemptId,
      card,
      createdAt: ctx.now(),
      state: "pending",
      files: files.map(({ fsId }) => ({ fsId })),
    };
    // Stored before the first await, so that a repeat arriving meanwhile finds this attempt and
    // the card can already follow it. The loop below then fills in these same objects.
    cards.push(receipt);
    // Files are imported one after the other, and a refused one does not keep the next from being
    // tried.
    for (const file of receipt.files)
      await importDriveFile(ctx, file.fsId)
        .then(({ id }) => Object.assign(file, { taskId: id }))
        .catch((error: unknown) => {
          // Only a tRPC error becomes a message on its file. Any other error is thrown on and ends
          // the mutation.
          if (!(error instanceof TRPCError)) throw error;
          file.message = error.message;
        });
    // Done means that each file has been handled, not that each was imported; the failures tell
    // the difference.
    receipt.state = "done";
    return { failedFiles: failedFiles(receipt) };
  }),
};
