import { z } from "zod";

/** What is kept on the device between the upload of a file and the server's word that it was submitted. */
export const localImportReceiptSchema = z.object({
  version: z.literal(1),
  kind: z.enum(["document", "media"]),
  objectKey: z.string().min(1).max(512),
  fileName: z.string().min(1).max(255),
  fileSize: z.int().positive(),
  contentType: z.string().min(1),
  fileHash: z.string().regex(/^[0-9a-f]{64}$/),
  documentType: z.enum(["book", "article"]),
});
export type LocalImportReceipt = z.infer<typeof localImportReceiptSchema>;

export const localImportReceiptKey = (userId: string) => `brimvex.import-uncertain.${userId}`;

/** A mere name says that the app ended before its file was uploaded: nothing can be asked about it. */
export type PendingSubmission = LocalImportReceipt | { fileName: string; objectKey?: undefined };

export function readLocalImportReceipt(text: string | null): PendingSubmission | null {
  if (text === null) return null;
  return localImportReceiptSchema.safeParse(parseJson(text)).data ?? { fileName: text };
}

/** The file is with the server, but whether it became an import is not known: it must not be submitted again unasked. */
export class LocalImportSubmissionUnknown extends Error {
  override name = "LocalImportSubmissionUnknown";

  constructor(
    readonly fileName: string,
    cause: unknown,
  ) {
    super("上传已完成，提交结果待确认。请先刷新导入任务，勿重复提交。", { cause });
  }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
