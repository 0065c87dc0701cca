/*
 * Writes a new EPUB archive from a book that has been read. The container and the package document
 * are made afresh, while the declared files are copied or replaced by their mended text.
 * `packBook` gives each path one id, and `packageDocument` uses the same ids for the manifest, the
 * spine and the cover, so that these always agree.
 */
import { type Zippable, zipSync } from "fflate";
import { escapeHtml } from "../../src/model/escape-html";
import type { BookPackage } from "./book-package";

/**
 * Such files are mostly compressed already, so they are stored as they are. SVG is text and still
 * gains from compression.
 */
const packed = /^(?:image\/(?!svg)|audio\/|video\/)/;
/** Archives begin in 1980, and a fixed date keeps the same book the same to the last byte. */
const mtime = new Date(1980, 0, 2);

/**
 * Leaves out attributes that are null, undefined or empty. Attribute values are escaped here but
 * content is not, so callers pass content that is already escaped or is markup itself.
 */
const tag = (name: string, attributes: Record<string, string | null | undefined>, content?: string) => {
  const written = Object.entries(attributes)
    .filter(([, value]) => value)
    .map(([attribute, value]) => ` ${attribute}="${escapeHtml(value ?? "")}"`)
    .join("");
  return content === undefined ? `<${name}${written}/>` : `<${name}${written}>${content}</${name}>`;
};

/** The package document anew: each chapter once and without a name, so that its place alone tells it. */
function packageDocument(book: BookPackage, ids: Map<string, string>) {
  const folder = book.path.split("/").slice(0, -1);
  // Links in the manifest count from the package document's folder. With the package at
  // OPS/book.opf, OPS/text/c1.xhtml becomes text/c1.xhtml and images/a.png becomes
  // ../images/a.png.
  const relative = (path: string) => {
    const names = path.split("/");
    let shared = 0;
    // The last name is never compared, so the file's own name always stays in the link.
    while (shared < folder.length && shared < names.length - 1 && folder[shared] === names[shared]) shared++;
    return [...folder.slice(shared).map(() => ".."), ...names.slice(shared)]
      .map(encodeURIComponent)
      .join("/");
  };
  const isNew = book.version === "3.0";
  const property = (name: string, value: string) => tag("meta", { property: name }, value);
  // Entries that do not apply are empty strings and are filtered out below. An older package names
  // its cover in a meta element, while version 3.0 keeps it in the item's properties.
  const metadata = [
    tag("dc:identifier", { id: "id" }, escapeHtml(book.identifier || "unknown")),
    tag("dc:title", {}, escapeHtml(book.title || "-")),
    tag("dc:language", {}, escapeHtml(book.language)),
    book.author ? tag("dc:creator", {}, escapeHtml(book.author)) : "",
    isNew ? property("dcterms:modified", "2000-01-01T00:00:00Z") : "",
    book.layout === "pre-paginated" ? property("rendition:layout", book.layout) : "",
    book.cover && !isNew ? tag("meta", { name: "cover", content: ids.get(book.cover.path) }) : "",
  ];
  const items = book.items.flatMap(({ path, mediaType, properties }) =>
    ids.has(path)
      ? tag("item", {
          id: ids.get(path),
          href: relative(path),
          "media-type": mediaType,
          properties: isNew ? properties : null,
        })
      : [],
  );
  const spine = book.spine.map(({ path }) => tag("itemref", { idref: ids.get(path) }));
  const direction = isNew ? book.direction : null;
  return `<?xml version="1.0" encoding="UTF-8"?>
<package xmlns="http://www.idpf.org/2007/opf" version="${book.version}" unique-identifier="id">
<metadata xmlns:dc="http://purl.org/dc/elements/1.1/">
${metadata.filter(Boolean).join("\n")}
</metadata>
<manifest>
${items.join("\n")}
</manifest>
${tag("spine", { toc: book.ncx && ids.get(book.ncx.path), "page-progression-direction": direction }, spine.join("\n"))}
</package>`;
}

/** The book packed anew, with what it declares and nothing else. `changed` holds the files that had to be mended. */
export async function packBook(book: BookPackage, changed: ReadonlyMap<string, string>) {
  const paths = [...new Set(book.items.map(({ path }) => path))];
  // Numbers follow the first appearance of each path: item-1, item-2 and so on.
  const ids = new Map(paths.map((path, index) => [path, `item-${index + 1}`]));
  const text = (content: string) => new TextEncoder().encode(content);
  // The order of the keys is the order in the archive. EPUB wants `mimetype` as the first entry
  // and uncompressed.
  const files: Zippable = {
    mimetype: [text("application/epub+zip"), { level: 0, mtime }],
    "META-INF/container.xml": text(`<?xml version="1.0" encoding="UTF-8"?>
<container version="1.0" xmlns="urn:oasis:names:tc:opendocument:xmlns:container"><rootfiles><rootfile full-path="${escapeHtml(book.path)}" media-type="application/oebps-package+xml"/></rootfiles></container>`),
    [book.path]: text(packageDocument({ ...book, items: uniqueItems(book.items) }, ids)),
  };
  for (const { path, mediaType } of uniqueItems(book.items)) {
    const mended = changed.get(path);
    // Compares with undefined, so that a mended text that is empty still replaces the old file.
    const bytes = mended === undefined ? await book.read(path) : text(mended);
    files[path] = [bytes, { level: packed.test(mediaType) ? 0 : 6 }];
  }
  const encryption = "META-INF/encryption.xml";
  // This file is not among the declared items, so the loop above does not bring it along.
  if (book.has(encryption)) files[encryption] = await book.read(encryption);
  return zipSync(files, { mtime });
}

/**
 * For a path that is listed twice, the later item wins but keeps the place of the first.
 */
const uniqueItems = (items: BookPackage["items"]) => [
  ...new Map(items.map((item) => [item.path, item])).values(),
];
