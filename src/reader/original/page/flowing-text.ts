import { beside, fittingStyle, hanging, lookOf, whole } from "./fitting-boxes";

/**
 * A book's styles were made for other pages. A box that hides what it has no room for, or that may not be cut, ends its
 * text at the foot of the first page; one that is wider than the page is cut in two by its edge, and lies over the text
 * of the next. The identifier that no element has outweighs what the book calls important.
 */
export const flowingStyle = `
  body { inline-size: auto !important; padding-inline: 0 !important; }
  body:not(#none), body :not(#none, svg *) {
    box-sizing: border-box !important;
    min-inline-size: 0 !important;
    max-inline-size: 100% !important;
    max-block-size: none !important;
    overflow: visible !important;
    flex-wrap: wrap !important;
    -webkit-line-clamp: none !important;
  }
  body :not(#none, img, svg, svg *, video, hr) {
    min-block-size: min-content !important;
    max-inline-size: -webkit-fill-available !important;
  }
  svg { position: static !important; }
  ${fittingStyle}`;

/** So much text is no label or button, which may stay as it is. */
const longText = 60;
/** Letters of a heading are that much larger than those of the text. */
const leastLarger = 1.2;

const paragraphs = "p, div, figure, li, td";

/** A picture that begins a paragraph may be as wide as the page, and an indent would push it over the edge. */
function keepPictures(document: Document) {
  for (const picture of document.querySelectorAll("body :is(img, svg, video)")) {
    const paragraph = picture.closest<HTMLElement>(paragraphs);
    if (!paragraph || paragraph.querySelector(paragraphs)) continue;
    const before = document.createRange();
    before.setStart(paragraph, 0);
    before.setEndBefore(picture);
    if (!before.toString().trim()) paragraph.style.setProperty("text-indent", "0", "important");
  }
}

/** What no rule can say, since it depends on the text: what stands beside the lines, or in one, joins the others. */
export function letTextFlow(document: Document) {
  const { writingMode, fontSize } = lookOf(document.body);
  const large = leastLarger * Number.parseFloat(fontSize);
  for (const element of document.querySelectorAll<HTMLElement>("body :not(svg, svg *)")) {
    const look = lookOf(element);
    const length = element.textContent?.trim().length ?? 0;
    const set = (name: string, value: string) => element.style.setProperty(name, value, "important");
    const isBlock = !/^(inline|table)/.test(look.display);
    const hasWidth = isBlock && length > 0 && look.width !== "auto";
    // An initial, perhaps with a quotation mark, stays with its paragraph.
    const isInitial = length === 1 || length === 2;
    if ((hasWidth || look.float !== "none") && !isInitial) element.setAttribute(beside, "");
    const isBeside = look.position === "absolute" || look.position === "fixed";
    // Texts for screen readers alone.
    if (isBeside && (look.clip !== "auto" || look.clipPath !== "none")) set("display", "none");
    else if (isBeside) {
      set("position", "static");
      // What stood in the middle was moved back by half its size.
      set("transform", "none");
    }
    if (length === 0) continue;
    if (look.position === "relative") set("inset-inline", "auto");
    if (look.whiteSpace === "nowrap") set("white-space", "normal");
    if (look.whiteSpace === "pre") set("white-space", "pre-wrap");
    const isHanging = `${look.textIndent}${look.marginLeft}`.includes("-");
    if (isHanging && look.display !== "inline") element.setAttribute(hanging, "");
    if (length <= longText) {
      const isLarge = Number.parseFloat(look.fontSize) > large;
      if (isBlock && (isLarge || element.hasAttribute(beside))) element.setAttribute(whole, "");
      continue;
    }
    if (look.columnCount !== "auto") set("column-width", "8rem");
    if (look.display === "flex") for (const child of element.children) child.setAttribute(beside, "");
    if (/^inline-|grid$|box$/.test(look.display)) set("display", "block");
    // Lines that run across those of the page would be cut by its edge.
    if (look.writingMode !== writingMode) set("writing-mode", "inherit");
  }
  keepPictures(document);
}
