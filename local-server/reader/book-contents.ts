/*
 * Reads a book's table of contents into a flat list in document order, where `depth` holds the
 * nesting. The navigation document is tried first and the NCX file second; a form that gives no
 * entries, or entries that the schema refuses, makes way for the next. If neither serves, the
 * result is an empty list with the source "none".
 */
import { type EbookMarkup, type EbookNode, readEbookMarkup } from "../../src/reader/books/ebook-source";
import { type EbookToc, ebookTocSchema } from "../../src/reader/records/ebook-toc";
import { archivePath, type BookPackage, textOf } from "./book-package";
import { decodeMarkup } from "./book-xhtml";

type Entry = EbookToc["entries"][number];

/** The target in the form in which chapters are named, with its fragment. */
function targetOf(from: string, reference: string | undefined) {
  const path = reference && archivePath(from, reference);
  // An entry without a target is kept by the callers with a null `href`, as a heading that leads
  // nowhere.
  if (!path) return null;
  const fragment = reference.includes("#") ? reference.slice(reference.indexOf("#")) : "";
  // Encodes only white space, % and ?, so slashes stay: "a b%.xhtml" becomes "a%20b%25.xhtml". In
  // the fragment a % is left as it is.
  const encode = (text: string) => text.replace(/[\s%?]/g, encodeURIComponent);
  return encode(path) + fragment.replace(/\s/g, encodeURIComponent);
}

/**
 * Searches in depth but does not enter a nested list, so an item without a link of its own does
 * not take that of its first child.
 */
const inside = (element: EbookNode, name: string): EbookNode | undefined => {
  for (const child of element.childNodes) {
    const found = child.name === name ? child : child.name === "ol" ? undefined : inside(child, name);
    if (found) return found;
  }
  return undefined;
};

function listEntries(markup: EbookMarkup, from: string, list: EbookNode, depth = 0): Entry[] {
  return list.childNodes.flatMap((item) => {
    if (item.name !== "li") return [];
    const link = inside(item, "a");
    const label = link ?? inside(item, "span");
    const nested = item.childNodes.find(({ name }) => name === "ol");
    const text = label && textOf(markup, label);
    // An item without text gives no entry, and its children move up into its place: below a
    // nameless item at depth 0 they get depth 0, not 1.
    const below = nested ? listEntries(markup, from, nested, text ? depth + 1 : depth) : [];
    return text ? [{ label: text, depth, href: targetOf(from, link?.attributes.href) }, ...below] : below;
  });
}

function pointEntries(markup: EbookMarkup, from: string, parent: EbookNode, depth = 0): Entry[] {
  return parent.childNodes.flatMap((point) => {
    if (point.name !== "navPoint") return [];
    const child = (name: string) => point.childNodes.find((candidate) => candidate.name === name);
    const label = child("navLabel");
    const text = label && textOf(markup, label);
    // Here nested points are direct children of the point, without a list between them, so the
    // walk goes on from the point itself.
    const below = pointEntries(markup, from, point, text ? depth + 1 : depth);
    return text
      ? [{ label: text, depth, href: targetOf(from, child("content")?.attributes.src) }, ...below]
      : below;
  });
}

/**
 * Long labels are cut before the check. Undefined means that the schema refused the list as a
 * whole.
 */
const usable = (source: EbookToc["source"], entries: Entry[]) =>
  ebookTocSchema.safeParse({
    source,
    entries: entries.map((entry) => ({ ...entry, label: entry.label.slice(0, 2048) })),
  }).data;

/** The book's table of contents, from the newer of its two forms that it has. */
export async function readBookContents({ navigation, ncx, read }: BookPackage): Promise<EbookToc> {
  if (navigation) {
    const markup = readEbookMarkup(decodeMarkup(await read(navigation.path)));
    const nav = markup.elements.find(
      ({ name, attributes }) => name === "nav" && /(^|\s)toc(\s|$)/.test(attributes["epub:type"] ?? ""),
    );
    const list = nav?.childNodes.find(({ name }) => name === "ol");
    const entries = list ? listEntries(markup, navigation.path, list) : [];
    const toc = entries.length > 0 && usable("nav", entries);
    if (toc) return toc;
  }
  if (ncx) {
    const markup = readEbookMarkup(decodeMarkup(await read(ncx.path)));
    const map = markup.elements.find(({ name }) => name === "navMap");
    const entries = map ? pointEntries(markup, ncx.path, map) : [];
    const toc = entries.length > 0 && usable("ncx", entries);
    if (toc) return toc;
  }
  return { source: "none", entries: [] };
}
