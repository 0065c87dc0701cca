/*
 * Lists and imports files of a learner's linked cloud drive. Each procedure first makes sure that
 * the drive is linked, has not expired and, where the client names an account, is still the same
 * one. That check is exported so that other imports from the drive can apply it too.
 */
import { z } from "zod";
import { driveFileReply, driveFiles, importDriveFile } from "../rules/drive-files";
import { connectionsOf } from "../rules/outside-services";
import { type LearnerContext, protectedProcedure, refusal } from "../trpc";

/**
 * Returns nothing and speaks only by throwing. Leaving out the account id skips the comparison,
 * but a link that is there and not expired is needed in either case.
 */
export function requireDrive(context: LearnerContext, accountId?: string) {
  const drive = connectionsOf(context).linked.baidu_netdisk;
  if (!drive || drive.expired) throw refusal("PRECONDITION_FAILED", "Connect the drive first");
  if (accountId && accountId !== drive.accountId)
    throw refusal("CONFLICT", "Another account is connected now");
}

/** What the connections' router answers about the files of the connected cloud drive. */
export const driveProcedures = {
  previewBaiduFiles: protectedProcedure
    .input(
      z.object({
        dir: z.string().startsWith("/"),
        search: z.string().optional(),
        limit: z.int().min(1).max(100),
        page: z.int().min(1),
        accountId: z.string().optional(),
        category: z.enum(["documents", "books", "audio", "video"]).optional(),
        cursor: z.int().min(0).optional(),
      }),
    )
    .query(({ ctx, input }) => {
      const { limit, page, accountId, category, cursor } = input;
      requireDrive(ctx, accountId);
      const found = driveFiles(input);
      // With a category the client goes on from a cursor, otherwise from a page number that begins
      // at 1. Page 3 with a limit of 20 starts at 40 and ends before 60, and there is more only
      // from the 61st file on.
      const start = category ? (cursor ?? 0) : (page - 1) * limit;
      const next = start + limit;
      const hasMore = next < found.length;
      return {
        files: found.slice(start, next).map((file) => driveFileReply(ctx, file)),
        hasMore,
        page,
        nextCursor: hasMore ? next : null,
      };
    }),

  createMineBaiduImports: protectedProcedure
    .input(
      z.object({
        accountId: z.string().optional(),
        files: z
          .array(z.object({ fsId: z.union([z.string(), z.number()]), thumbnailUrl: z.string().nullish() }))
          .length(1),
      }),
    )
    .mutation(({ ctx, input: { accountId, files } }) => {
      // Checked before any import begins. The schema admits exactly one file per call, whose id
      // may come as a number and is turned into a string.
      requireDrive(ctx, accountId);
      return Promise.all(files.map(({ fsId }) => importDriveFile(ctx, String(fsId))));
    }),
};
