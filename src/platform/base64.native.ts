import { fromByteArray } from "react-native-quick-base64";

/** Bytes as standard Base64 text. Native code: books come in many pieces. */
export const toBase64 = (bytes: Uint8Array) => fromByteArray(bytes);
