/*
 * Checks that a hash fed in two pieces agrees with the one-shot digest, and the one-shot digest
 * with the known SHA-256 of "abc".
 */
import { createSha256, sha256Hex } from "./digest";

test("a file fed in pieces has the digest of the whole", async () => {
  const bytes = new TextEncoder().encode("The quick brown fox — 敏捷的狐狸");
  const hash = await createSha256();
  hash.update(bytes.slice(0, 7));
  hash.update(bytes.slice(7));
  expect(hash.digestHex()).toBe(sha256Hex(bytes));
  expect(sha256Hex("abc")).toBe("ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
});
