import { z } from "zod";
import { materialKinds } from "@/model/material-kind";

/** The most files that one import takes. */
export const ZAV_BAIDU_IMPORT_LIMIT = 10;
/** The most files that a result card lists. */
export const ZAV_BAIDU_SEARCH_PAGE_SIZE = 20;

const dir = z.string().trim().startsWith("/").default("/");
const page = z.int().min(1).max(1000).default(1);

export const zavSearchBaiduNetdiskFilesInput = z.strictObject({
  query: z.string().trim().min(1).max(300),
  dir,
  page,
});

export const zavListBaiduNetdiskFilesInput = z.strictObject({ dir, page });

const zavBaiduFileSchema = z.object({
  fsId: z.string(),
  serverFilename: z.string(),
  path: z.string(),
  /** Bytes. */
  size: z.number(),
  resourceKind: z.enum(materialKinds),
  fileType: z.string(),
  thumbnailUrl: z.string().nullable(),
  alreadyImported: z.boolean(),
});
export type ZavBaiduFile = z.infer<typeof zavBaiduFileSchema>;

/** Of the search and of the listing. */
export const zavSearchBaiduNetdiskFilesOutput = z.discriminatedUnion("status", [
  z.object({ status: z.literal("authorizationRequired") }),
  z.object({
    status: z.literal("success"),
    accountId: z.string(),
    query: z.string(),
    dir: z.string(),
    page: z.int(),
    hasMore: z.boolean(),
    directories: z.array(z.object({ path: z.string(), name: z.string() })).optional(),
    files: z.array(zavBaiduFileSchema),
  }),
]);
export type ZavSearchBaiduNetdiskFilesOutput = z.infer<typeof zavSearchBaiduNetdiskFilesOutput>;

const id = z.string().min(1).max(255);

/** What the card asks the server to import. */
export const zavBaiduImportInput = z.strictObject({
  /** The call of the tool whose card it is. */
  card: z.strictObject({ messageId: id, toolCallId: id }).optional(),
  attemptId: z.uuid().optional(),
  accountId: z.string().min(1),
  files: z
    .array(z.object({ fsId: z.string().regex(/^\d+$/), thumbnailUrl: z.url().nullish() }))
    .min(1)
    .max(ZAV_BAIDU_IMPORT_LIMIT),
});
export type ZavBaiduImportInput = z.infer<typeof zavBaiduImportInput>;
