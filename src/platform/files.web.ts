import type { LocalFile } from "./files";

/** In a browser the pickers hand out "blob:" and "data:" addresses, which a plain request reads. */
export async function openLocalFile(uri: string): Promise<LocalFile> {
  const blob = await (await fetch(uri)).blob();
  let offset = 0;
  return {
    size: blob.size,
    type: blob.type,
    read: async (length) => {
      const bytes = new Uint8Array(await blob.slice(offset, offset + length).arrayBuffer());
      offset += bytes.length;
      return bytes;
    },
    close: () => {},
  };
}
