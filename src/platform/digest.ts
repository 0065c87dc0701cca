// The plain one, for browsers, tests and the local server. Phones have a twin.
export { createSha256, sha256Hex, textDigest } from "./plain-digest";
