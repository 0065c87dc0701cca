import { bytesToHex } from "@noble/hashes/utils.js";
import { CryptoDigestAlgorithm, digest } from "expo-crypto";

/** SHA-256 in lower-case hexadecimal digits, worked out off the app's own thread: for whole files. */
export const fileDigest = async (bytes: Uint8Array) =>
  bytesToHex(new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, bytes as Uint8Array<ArrayBuffer>)));
