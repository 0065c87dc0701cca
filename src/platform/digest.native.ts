import { CryptoDigestAlgorithm, digestStringAsync } from "expo-crypto";
import { nativeBase64 } from "./base64.native";
import { createSha256 as createPlainSha256 } from "./plain-digest";

export { sha256Hex } from "./plain-digest";

/** The same of a long text, worked out off the app's own thread: plain JavaScript takes half a second for a long article. */
export const textDigest = (text: string) => digestStringAsync(CryptoDigestAlgorithm.SHA256, text);

/**
 * For files too large to hold in memory: feed the pieces in order, then ask for the digest once. Native code, because
 * plain JavaScript keeps a phone busy for minutes over a film; loaded on first use, because it is large.
 */
export async function createSha256() {
  // The library can't be loaded without this one.
  if (!nativeBase64) return createPlainSha256();
  const { createHash } = await import("react-native-quick-crypto");
  const hash = createHash("sha256");
  return {
    update: (chunk: Uint8Array) => void hash.update(chunk),
    digestHex: () => hash.digest("hex"),
  };
}
