/*
 * Opens the bytes of an EPUB as an archive and reads its package document into one record:
 * metadata, file list, reading order, navigation and cover. The way leads from
 * META-INF/container.xml to the package document, then to its items, whose ids the spine refers
 * to. References are resolved against the file that makes them, and an item stays only if the
 * archive holds its target. A missing container, a protected book, a missing package document or a
 * spine without chapters ends in an error, while absent metadata gets a default or stays empty.
 */
import path from "node:path";
import { type EbookMarkup, type EbookNode, readEbookMarkup } from "../../src/reader/books/ebook-source";
import { EbookArchive } from "../../src/reader/books/ebook-zip";
import { isSafeArchivePath } from "../../src/reader/records/ebook-archive";
import { decodeMarkup } from "./book-xhtml";

type BookItem = { id: string; path: string; mediaType: string; properties: string };

/** What the package document of a book says. */
export type BookPackage = {
  path: string;
  /**
   * Either "2.0" or "3.0": whatever does not begin with "2", a missing version included, counts as
   * "3.0".
   */
  version: string;
  identifier: string;
  title: string;
  author: string | null;
  language: string;
  layout: "reflowable" | "pre-paginated";
  direction: string | null;
  items: BookItem[];
  /** Each file once, however often the book lists it. */
  spine: BookItem[];
  navigation: BookItem | undefined;
  ncx: BookItem | undefined;
  /**
   * The item with the `cover-image` property comes first; failing that, the one whose id the
   * `cover` meta gives.
   */
  cover: BookItem | undefined;
  has: (path: string) => boolean;
  read: (path: string) => Promise<Uint8Array>;
};

const noPause = async () => {};

export const textOf = ({ text }: EbookMarkup, { start, end }: EbookNode) =>
  text.slice(start, end).replace(/\s+/g, " ").trim();

/** The archive path of what a file refers to; nothing for an address elsewhere or a path that leads out. */
export function archivePath(from: string, reference: string) {
  try {
    // From "OEBPS/book.opf", "../art/a%20b.png#x" leads to "art/a b.png". Query and fragment go
    // before decoding, so an encoded "#" stays part of the name.
    const target = path.posix.join(
      path.posix.dirname(from),
      decodeURIComponent(reference.split(/[?#]/, 1)[0] ?? ""),
    );
    return !/^[a-z][a-z0-9+.-]*:/i.test(reference) && isSafeArchivePath(target) ? target : undefined;
  } catch {
    // A malformed escape such as "%zz" makes the decoding throw.
    return undefined;
  }
}

/**
 * Encryption methods for embedded fonts. A book that uses no others is still accepted.
 */
const fontObfuscation = ["http://www.idpf.org/2008/embedding", "http://ns.adobe.com/pdf/enc#RC"];

async function refuseProtected(archive: EbookArchive) {
  const file = "META-INF/encryption.xml";
  if (!archive.entries.has(file)) return;
  const { elements } = readEbookMarkup(decodeMarkup(await archive.read(file, noPause)));
  const isProtected = elements.some(
    ({ name, attributes }) =>
      name === "EncryptionMethod" && !fontObfuscation.includes(attributes.Algorithm ?? ""),
  );
  if (isProtected) throw new Error("The book is copy-protected");
}

/** Some books say "pt_BR", some a whole word. */
function languageTag(declared: string) {
  try {
    return Intl.getCanonicalLocales(declared.replaceAll("_", "-"))[0] ?? "en";
  } catch {
    // A book without a language ends here too, since the empty string is no valid tag and throws.
    return "en";
  }
}

export async function readBookPackage(bytes: Uint8Array): Promise<BookPackage> {
  const archive = new EbookArchive(bytes);
  const read = (name: string) => archive.read(name, noPause);
  if (!archive.entries.has("META-INF/container.xml")) throw new Error("The file is not an EPUB book");
  await refuseProtected(archive);
  const container = readEbookMarkup(decodeMarkup(await read("META-INF/container.xml")));
  const packagePath = container.elements.find(({ name }) => name === "rootfile")?.attributes["full-path"];
  if (!packagePath || !archive.entries.has(packagePath)) throw new Error("The book has no package document");

  const markup = readEbookMarkup(decodeMarkup(await read(packagePath)));
  const all = (name: string) => markup.elements.filter((element) => element.name === name);
  const first = (name: string) => {
    const element = all(name)[0];
    return element ? textOf(markup, element) : "";
  };
  // EPUB 3 puts the value in the text of a `property` meta, EPUB 2 in the `content` of a `name`
  // meta.
  const meta = (name: string) => {
    const element = all("meta").find(
      ({ attributes }) => attributes.property === name || attributes.name === name,
    );
    return element && (element.attributes.content ?? textOf(markup, element));
  };
  const root = markup.elements[0]?.attributes ?? {};
  const items = all("item").flatMap(({ attributes: { id = "", href = "", properties = "", ...rest } }) => {
    const target = archivePath(packagePath, href);
    return target && archive.entries.has(target)
      ? [{ id, path: target, mediaType: rest["media-type"] ?? "", properties }]
      : [];
  });
  // Where two items share an id, the later one wins.
  const byId = new Map(items.map((item) => [item.id, item]));
  const spine = all("itemref").flatMap(({ attributes }) => byId.get(attributes.idref ?? "") ?? []);
  // A map keeps the first position of a repeated path, so a, b, a becomes a, b. Pictures placed
  // directly in the spine drop out.
  const chapters = [...new Map(spine.map((item) => [item.path, item])).values()].filter(({ mediaType }) =>
    /html/.test(mediaType),
  );
  if (chapters.length === 0) throw new Error("The book has no chapters");
  const withProperty = (property: string) =>
    items.find(({ properties }) => properties.split(/\s+/).includes(property));
  const identifier = all("identifier").find(({ attributes }) => attributes.id === root["unique-identifier"]);
  return {
    path: packagePath,
    version: root.version?.startsWith("2") ? "2.0" : "3.0",
    identifier: identifier ? textOf(markup, identifier) : first("identifier"),
    title: first("title"),
    author: first("creator") || null,
    language: languageTag(first("language")),
    layout: meta("rendition:layout") === "pre-paginated" ? "pre-paginated" : "reflowable",
    direction: all("spine")[0]?.attributes["page-progression-direction"] ?? null,
    items,
    spine: chapters,
    navigation: withProperty("nav"),
    ncx: items.find(({ mediaType }) => mediaType === "application/x-dtbncx+xml"),
    cover: withProperty("cover-image") ?? byId.get(meta("cover") ?? ""),
    has: (name) => archive.entries.has(name),
    read,
  };
}
