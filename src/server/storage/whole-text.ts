/**
 * The text of a file, or a failure of the network. Android hands over what came before a connection broke as if it were
 * all, and tells only those who read piece by piece. What broke before that began shows in the size, which the storage
 * gives unless it packs the file.
 */
export async function wholeText(response: Response) {
  const reader = response.body?.getReader();
  const decoder = new TextDecoder();
  let text = "";
  let received = 0;
  try {
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      text += decoder.decode(piece.value, { stream: true });
      received += piece.value.byteLength;
    }
  } catch (cause) {
    throw new TypeError("Network request failed", { cause });
  }
  const isPacked = response.headers.has("content-encoding");
  if (!isPacked && received < Number(response.headers.get("content-length")))
    throw new TypeError("Network request failed");
  return text + decoder.decode();
}
