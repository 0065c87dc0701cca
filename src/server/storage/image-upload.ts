import { z } from "zod";
import { getMobileImageValidationError, type MobileImageAsset } from "@/model/image-check";
import { withinLimit } from "@/platform/signals";
import { trpcClient } from "../transport/procedure-client";
import { hashFile } from "./hash-file";
import { immutablePublicCacheControl } from "./object-keys";
import { uploadToStorage } from "./upload";

export type UploadedImage = {
  /** Saved with the record that shows the picture. */
  objectKey: string;
  publicUrl: string;
};

const extensions: Record<string, string> = {
  "image/jpeg": "jpg",
  "image/png": "png",
  "image/gif": "gif",
  "image/webp": "webp",
};

/** The server tells the kind of a picture by the ending of its name, which photo libraries may leave out. */
export function imageFileName({ name, mimeType = "" }: Pick<MobileImageAsset, "name" | "mimeType">) {
  if (/\.(jpe?g|png|gif|webp)$/i.test(name)) return name;
  const extension = extensions[mimeType];
  if (!extension) throw new Error("请选择 JPG、PNG、GIF 或 WebP 图片。");
  return `${name}.${extension}`;
}

const slotSchema = z.object({
  uploadSignedUrl: z.string(),
  checksumSha256: z.string(),
  file: z.object({ path: z.string() }),
  publicUrl: z.string(),
});

/** Enough for the largest picture on a slow network. An iPhone that has lost its network would go on trying for days. */
const transferLimitMs = 120_000;

/** Uploads an avatar or a cover. Its own errors are copy that screens show. */
export async function uploadMobileProfileAvatar(image: MobileImageAsset): Promise<UploadedImage> {
  const problem = getMobileImageValidationError(image);
  if (problem || !image.size) throw new Error(problem ?? "无法读取图片大小。");
  const fileName = imageFileName(image);
  const fileHash = await hashFile(image.uri);
  const { uploadSignedUrl, checksumSha256, file, publicUrl } = slotSchema.parse(
    await trpcClient.files.createUpload.mutate({ fileHash, fileName, fileSize: image.size }),
  );
  const headers = {
    "cache-control": immutablePublicCacheControl,
    "x-amz-checksum-sha256": checksumSha256,
  };
  const status = await withinLimit(transferLimitMs, (signal) =>
    uploadToStorage(image.uri, { uploadSignedUrl, headers }, { signal }),
  );
  if (status < 200 || status >= 300) throw new Error(`图片上传失败（HTTP ${status}）。`);
  return { objectKey: file.path, publicUrl };
}
