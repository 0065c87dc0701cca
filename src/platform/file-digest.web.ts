import { bytesToHex } from "@noble/hashes/utils.js";
import { sha256Hex } from "./digest";

export async function fileDigest(bytes: Uint8Array) {
  // Browsers offer their own only to pages that came over a safe connection or from this machine.
  if (!crypto.subtle) return sha256Hex(bytes);
  return bytesToHex(new Uint8Array(await crypto.subtle.digest("SHA-256", bytes as Uint8Array<ArrayBuffer>)));
}
