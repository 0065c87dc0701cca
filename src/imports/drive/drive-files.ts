import { z } from "zod";
import { documentFormatFromFileName } from "@/model/document-file-names";
import { listOf } from "@/model/list-of";

/** The most files that one run may import. */
export const baiduSelectionLimit = 50;

const driveFileSchema = z.object({
  fsId: z.union([z.string(), z.number()]),
  serverFilename: z.string(),
  path: z.string(),
  isDirectory: z.boolean(),
  /** In bytes. */
  size: z.number().catch(0),
  importable: z.boolean().catch(false),
  alreadyImported: z.boolean().catch(false),
  /** Above it a file is not importable. */
  maxImportBytes: z.number().nullish().catch(undefined),
  resourceKind: z.string().nullish().catch(undefined),
  thumbnailUrl: z.string().nullish().catch(undefined),
});
type ListedFile = z.infer<typeof driveFileSchema>;
export type BaiduFile = ListedFile & { name: string };

export const driveListingSchema = z.object({
  files: listOf(driveFileSchema),
  hasMore: z.boolean(),
  /** Absent from servers that know no categories. */
  nextCursor: z.number().nullish(),
  page: z.number(),
});
type DriveListing = z.infer<typeof driveListingSchema>;

export type DrivePage = { page: number; cursor?: number };

/** A listing by category ends when its cursor does not advance, or it might never end. */
export function nextDrivePage(
  { hasMore, nextCursor, page }: DriveListing,
  loaded: DrivePage,
  byCategory: boolean,
): DrivePage | undefined {
  const cursor = nextCursor ?? undefined;
  if (!hasMore || (byCategory && (cursor === undefined || cursor <= (loaded.cursor ?? -1)))) return undefined;
  return { page: page + 1, cursor };
}

/** All loaded pages as one list, in which each file stands once. */
export function joinDrivePages(pages: readonly DriveListing[]) {
  const files = new Map(pages.flatMap((page) => page.files).map((file) => [file.fsId, file]));
  return {
    supportsCategories: pages.every(({ nextCursor }) => nextCursor !== undefined),
    files: [...files.values()].map((file): BaiduFile => ({ ...file, name: file.serverFilename })),
  };
}

export type BaiduImportResult = {
  fsId: BaiduFile["fsId"];
  success: boolean;
  message: string;
  /** The server may have begun the import or not. */
  unknown: boolean;
  failure?: unknown;
};

export const isPdf = ({ isDirectory, name }: BaiduFile) =>
  !isDirectory && documentFormatFromFileName(name)?.format === "pdf";

export const canImport = (file: BaiduFile) =>
  !file.isDirectory && file.importable && !file.alreadyImported && !isPdf(file);
