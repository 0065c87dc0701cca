import { documentFormatFromFileName, isDocumentContentTypeAllowed } from "@/model/document-file-names";

/** A file of this device, from the picker or another app. */
export type LocalImportAsset = {
  uri: string;
  name: string;
  /** In bytes. */
  size?: number;
  mimeType?: string;
  lastModified?: number;
};

export type LocalUploadKind = "media" | "document";
/** Of documents. Only Markdown can be an article. */
export type LocalDocumentType = "book" | "article";

const megabyte = 1024 * 1024;
const uploadLimits: Record<LocalUploadKind, number> = { media: 500 * megabyte, document: 100 * megabyte };
export const localUploadLimitBytes = (kind: LocalUploadKind) => uploadLimits[kind];

export const localUploadMediaExtensions = ["mp4", "mov", "webm", "mp3", "m4a", "wav", "aac", "ogg"];

export function resolveLocalUploadKind(fileName: string): LocalUploadKind {
  const extension = fileName.slice(fileName.lastIndexOf(".") + 1).toLowerCase();
  if (localUploadMediaExtensions.includes(extension)) return "media";
  const format = documentFormatFromFileName(fileName)?.format;
  if (format === "pdf") throw new Error("移动端暂不支持导入 PDF。");
  if (!format) throw new Error("Unsupported local import file type.");
  return "document";
}

/** Gives the kind of a file that may be imported; throws the reason, as copy, for any other. */
export function validateLocalImportFile({ name, size, mimeType }: Omit<LocalImportAsset, "uri">) {
  const kind = resolveLocalUploadKind(name);
  if (!size || size < 0) throw new Error("文件为空或大小不可用，请重新选择。");
  const limit = localUploadLimitBytes(kind);
  if (size > limit) throw new Error(`文件超过 ${limit / megabyte} MB 上限。`);
  const format = documentFormatFromFileName(name);
  if (format && !isDocumentContentTypeAllowed(format, mimeType)) {
    throw new Error("文件类型与扩展名不一致。");
  }
  return kind;
}

export const isMarkdownFile = (name: string) => documentFormatFromFileName(name)?.format === "md";
