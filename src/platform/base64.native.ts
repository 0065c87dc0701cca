import { type TurboModule, TurboModuleRegistry } from "react-native";
import { toBase64 as plainBase64 } from "./plain-base64";

type NativeBase64 = TurboModule & { base64FromArrayBuffer: (bytes: ArrayBuffer, urlSafe: boolean) => string };

/**
 * The native half of `react-native-quick-base64`, absent in a build that did not link it. It is asked for here, because
 * to load the library without that half ends the app.
 */
export const nativeBase64 = TurboModuleRegistry.get<NativeBase64>("QuickBase64");

/** Bytes as standard Base64 text. Native code where there is some: books come in many pieces. */
export const toBase64 = (bytes: Uint8Array) =>
  // A copy, because the piece is a part of a longer buffer.
  nativeBase64 ? nativeBase64.base64FromArrayBuffer(bytes.slice().buffer, false) : plainBase64(bytes);
