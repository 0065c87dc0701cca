/** Plain calls take only so many values at once. */
const pieceLength = 8192;

/** Bytes as standard Base64 text. */
export function toBase64(bytes: Uint8Array) {
  let text = "";
  for (let offset = 0; offset < bytes.length; offset += pieceLength) {
    text += String.fromCharCode(...bytes.subarray(offset, offset + pieceLength));
  }
  return btoa(text);
}
