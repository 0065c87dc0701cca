import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";

/** SHA-256 in lower-case hexadecimal digits. */
export const sha256Hex = (data: string | Uint8Array) =>
  bytesToHex(sha256(typeof data === "string" ? utf8ToBytes(data) : data));

/**
 * For files too large to hold in memory: feed the pieces in order, then ask for the digest once. Native code, because
 * plain JavaScript keeps a phone busy for minutes over a film; loaded on first use, because it is large.
 */
export async function createSha256() {
  const { createHash } = await import("react-native-quick-crypto");
  const hash = createHash("sha256");
  return {
    update: (chunk: Uint8Array) => void hash.update(chunk),
    digestHex: () => hash.digest("hex"),
  };
}
