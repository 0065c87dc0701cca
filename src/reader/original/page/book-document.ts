import { originalReaderLink } from "../bridge-limits";
import { withShrinkingSides } from "./room-for-lines";

const xhtml = "http://www.w3.org/1999/xhtml";

/** A chapter runs no script, embeds no frame and reaches no network. */
const policy = [
  "default-src 'none'",
  "script-src 'none'",
  "style-src 'unsafe-inline' blob:",
  "img-src blob: data:",
  "font-src blob: data:",
  "media-src blob:",
  "connect-src 'none'",
  "frame-src 'none'",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
].join("; ");

/** As browsers draw them, in sixteenths of the page's own letters. */
const namedSizes: Record<string, number> = {
  "xx-small": 9,
  "x-small": 10,
  small: 13,
  medium: 16,
  large: 18,
  "x-large": 24,
  "xx-large": 32,
  "xxx-large": 48,
};

/** Sizes that have a name or units of a printed page would stay as they are when the reader asks for larger text. */
const withScalableSizes = (css: string) =>
  css.replace(/(?<![\w-])(?:font(?:-size)?|line-height)\s*:[^;}]*/gi, (declaration) =>
    declaration
      .replace(
        /(\d*\.?\d+)(px|pt)\b/gi,
        (_, size, unit) => `${Number(size) / (unit.toLowerCase() === "px" ? 16 : 12)}rem`,
      )
      .replace(
        // Behind a quotation mark stands the name of a typeface.
        /(?<![\w-])(?:x{1,3}-)?(?:small|medium|large)(?![\w-])(?<!["'].*)/gi,
        (name) => `${(namedSizes[name.toLowerCase()] ?? 16) / 16}rem`,
      ),
  );

/**
 * Publishers ask how wide a page is, but the frame of a chapter is as wide as all its pages. The window knows, of which a
 * column of text has this share: a window that is wider than high shows two.
 */
const withPageWidths = (css: string) =>
  css.replace(/(?<=@media)[^{*]*width[^{*]*/gi, (query) => {
    const share = matchMedia("(orientation: portrait)").matches ? 0.82 : 0.36;
    const ofWindow = query.replace(/[\d.]+(?=px|r?em)/gi, (length) => `${Number(length) / share}`);
    return matchMedia(ofWindow).matches ? " all " : " not all ";
  });

/** A book's styles, so that its letters can grow and its sides give way to them. */
export const flexibleStyles = (css: string) => withPageWidths(withShrinkingSides(withScalableSizes(css)));

const mediaStyle =
  ":is(div, figure):has(> img, > svg, > video) { max-inline-size: 100% !important; box-sizing: border-box; }";

const sources = /^(?:src|href|poster|data|background|action|formaction|srcdoc|ping|manifest)$/;
const book = "https://book.invalid";

const staysInBook = (address: string) =>
  URL.canParse(address, book) && new URL(address, book).origin === book;

const leadsOut = (address: string) => !staysInBook(address) && !/^\s*data:/i.test(address);

function isUnusableLink(address: string) {
  if (staysInBook(address)) return false;
  try {
    originalReaderLink(new URL(address, book).href);
    return false;
  } catch {
    return true;
  }
}

/**
 * Takes away what could run or load something. The policy forbids all of it as well, but a refused refresh would
 * still blank the chapter. Elements stay where they are: places in the book are counted by them.
 */
function disarm(element: Element) {
  const isLink = element.localName === "a" || element.localName === "area";
  if (element.localName === "script") element.textContent = "";
  for (const attribute of [...element.attributes]) {
    const name = attribute.localName.toLowerCase();
    const refuses = isLink && name === "href" ? isUnusableLink : leadsOut;
    const isRefused =
      name.startsWith("on") ||
      // Of the pictures that it offers only the one in "src" is found in the package.
      ["http-equiv", "srcset", "target"].includes(name) ||
      (sources.test(name) && (element.localName === "script" || refuses(attribute.value)));
    if (isRefused) element.removeAttributeNode(attribute);
    else if (isLink && name === "href" && attribute.namespaceURI) {
      // A link in a drawing: only the plain form is recognised as one.
      element.removeAttributeNode(attribute);
      element.setAttribute("href", attribute.value);
    }
  }
}

/**
 * A chapter of a book as the page may show it. With `media`, for text that flows, frames around pictures never outgrow
 * the page, and all text can be enlarged.
 */
export function originalBookDocument(markup: string, media = false) {
  const document = new DOMParser().parseFromString(markup, "application/xhtml+xml");
  const child = (name: string) =>
    [...(document.documentElement?.children ?? [])].find(({ localName }) => localName === name);
  const head = child("head");
  if (!head || !child("body") || document.querySelector("parsererror")) {
    throw new Error("Invalid original EPUB XHTML");
  }
  for (const element of document.querySelectorAll("*")) disarm(element);
  const meta = document.createElementNS(xhtml, "meta");
  meta.setAttribute("http-equiv", "Content-Security-Policy");
  meta.setAttribute("content", policy);
  head.prepend(meta);
  if (media) {
    for (const style of document.querySelectorAll("style"))
      style.textContent = flexibleStyles(style.textContent ?? "");
    for (const element of document.querySelectorAll("[style]"))
      element.setAttribute("style", flexibleStyles(element.getAttribute("style") ?? ""));
    const style = document.createElementNS(xhtml, "style");
    style.textContent = mediaStyle;
    head.append(style);
  }
  return new XMLSerializer().serializeToString(document);
}
