// The tests' phone has no native half of the two libraries, as a build may that failed to link them.
import { toBase64 } from "./base64";
import { createSha256, sha256Hex } from "./digest";

test("books are still read when the native code for bytes is missing", async () => {
  const book = new TextEncoder().encode("The quick brown fox — 敏捷的狐狸");
  expect(toBase64(book.subarray(4, 9))).toBe(btoa("quick"));
  const hash = await createSha256();
  hash.update(book);
  expect(hash.digestHex()).toBe(sha256Hex(book));
});
