import { EPUB } from "foliate-js/epub.js";
import { EbookArchive } from "../../books/ebook-zip";
import { workPace } from "../../books/work-pace";
import { flexibleStyles, originalBookDocument } from "./book-document";

/** Strict markup has five names for characters; books use all those of the web, as in "&nbsp;". */
function withoutNames(markup: string) {
  const names = new Set(markup.match(/&(?!(?:amp|lt|gt|quot|apos);)\w+;/g));
  const characterOf = (name: string) =>
    String(new DOMParser().parseFromString(name, "text/html").body.textContent);
  return [...names].reduce((text, name) => text.replaceAll(name, characterOf(name)), markup);
}

function openChapter(markup: string, isReflowable: boolean) {
  try {
    return originalBookDocument(withoutNames(markup), isReflowable);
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
