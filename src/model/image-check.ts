/** An image from the photo library or the file picker. */
export type MobileImageAsset = {
  uri: string;
  name: string;
  /** In bytes; missing when it could not be read. */
  size?: number;
  mimeType?: string;
};

const sizeLimit = 5 * 1024 * 1024;
const types = new Set(["image/jpeg", "image/png", "image/gif", "image/webp"]);
const endings = /\.(jpe?g|png|gif|webp)$/i;

/** What keeps an image from being used as a cover or an avatar, as Chinese copy. */
export function getMobileImageValidationError({ name, size, mimeType }: MobileImageAsset): string | null {
  if (!size || size < 0) return "无法读取图片大小。";
  if (size > sizeLimit) return "图片不能超过 5 MB。";
  const accepted = mimeType ? types.has(mimeType) : endings.test(name);
  return accepted ? null : "请选择 JPG、PNG、GIF 或 WebP 图片。";
}
