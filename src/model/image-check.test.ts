/*
 * Checks which images are refused and with which message, covering size first and then type or
 * file ending.
 */
import { getMobileImageValidationError } from "./image-check";

/**
 * Equals 5 × 1024 × 1024 bytes; exactly this size passes and one byte more is refused.
 */
const limit = 5_242_880;

test.each([
  [{ name: "a.png" }, "无法读取图片大小。"],
  [{ name: "a.png", size: 0 }, "无法读取图片大小。"],
  [{ name: "a.png", size: limit + 1, mimeType: "image/png" }, "图片不能超过 5 MB。"],
  [{ name: "a", size: limit, mimeType: "image/png" }, null],
  // A known type counts for more than the name.
  [{ name: "photo.jpg", size: 9, mimeType: "image/heic" }, "请选择 JPG、PNG、GIF 或 WebP 图片。"],
  [{ name: "photo.jpg", size: 9, mimeType: "image/JPEG" }, "请选择 JPG、PNG、GIF 或 WebP 图片。"],
  [{ name: "PHOTO.JPEG", size: 9, mimeType: "" }, null],
  [{ name: "photo", size: 9 }, "请选择 JPG、PNG、GIF 或 WebP 图片。"],
])("%j: %s", (image, message) => {
  expect(getMobileImageValidationError({ uri: "file:///a", ...image })).toBe(message);
});
