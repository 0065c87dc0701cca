/**
 * The text of a file. Android hands over what came before the network broke off as if it were all, so it is measured
 * here. A file without its size, which the storage gives unless it packs the file, has to be believed.
 */
export async function wholeText(response: Response) {
  const bytes = await response.arrayBuffer();
  const isPacked = response.headers.has("content-encoding");
  if (!isPacked && bytes.byteLength < Number(response.headers.get("content-length")))
    throw new TypeError("Network request failed");
  return new TextDecoder().decode(bytes);
}
