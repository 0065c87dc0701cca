export { toBase64 } from "./plain-base64";
