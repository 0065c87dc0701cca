import { EPUB } from "foliate-js/epub.js";
import { EbookArchive } from "../../books/ebook-zip";
import { workPace } from "../../books/work-pace";
import { flexibleStyles, originalBookDocument } from "./book-document";

function openChapter(markup: string, isReflowable: boolean) {
  try {
    return originalBookDocument(markup, isReflowable);
  } catch {
    // Not well-formed: read as forgivingly as any page on the web.
    const forgiven = new DOMParser().parseFromString(markup, "text/html");
    return originalBookDocument(new XMLSerializer().serializeToString(forgiven), isReflowable);
  }
}

/** Opens a package for the renderer. Its chapters pass through here on their way, and lose what could harm. */
export function openBookFiles(bytes: Uint8Array, chapterPaths: ReadonlySet<string>, isReflowable: boolean) {
  const archive = new EbookArchive(bytes);
  const read = (path: string) => archive.read(path, workPace());
  const book = new EPUB({
    async loadText(path) {
      if (!archive.entries.has(path)) return null;
      const text = new TextDecoder().decode(await read(path));
      return chapterPaths.has(path) ? openChapter(text, isReflowable) : text;
    },
    loadBlob: async (path) =>
      archive.entries.has(path) ? new Blob([(await read(path)) as Uint8Array<ArrayBuffer>]) : null,
    getSize: (path) => archive.entries.get(path)?.size ?? 0,
  });
  return book.init().then(() => {
    book.transformTarget.addEventListener("data", (event) => {
      const { detail } = event as CustomEvent<{ type: string; data: string | Promise<string> }>;
      if (isReflowable && detail.type === "text/css") {
        detail.data = Promise.resolve(detail.data).then(flexibleStyles);
      }
    });
    return book;
  });
}
