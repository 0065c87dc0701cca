import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";

/** SHA-256 in lower-case hexadecimal digits. */
export const sha256Hex = (data: string | Uint8Array) =>
  bytesToHex(sha256(typeof data === "string" ? utf8ToBytes(data) : data));

/** The same of a long text, which must not hold up a phone. */
export const textDigest = async (text: string) => sha256Hex(text);

/** For files too large to hold in memory: feed the pieces in order, then ask for the digest once. */
export async function createSha256() {
  const hash = sha256.create();
  return {
    update: (chunk: Uint8Array) => void hash.update(chunk),
    digestHex: () => bytesToHex(hash.digest()),
  };
}
