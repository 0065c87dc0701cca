import { fittingStyle, mayBeHeading, mayStandAlone } from "./fitting-boxes";
import { keepBoxes, keepLines, keepNumbers, longText, type RoomBefore } from "./room-for-lines";

/**
 * A book's styles were made for other pages. A box that hides what it has no room for, or that may not be cut, ends its
 * text at the foot of the first page; one that is wider than the page is cut in two by its edge, and lies over the text
 * of the next. The identifier that no element has outweighs what the book calls important.
 */
export const flowingStyle = `
  body { inline-size: auto !important; }
  body:not(#none), body :not(#none, svg *) {
    box-sizing: border-box !important;
    min-inline-size: 0 !important;
    max-inline-size: 100% !important;
    max-block-size: none !important;
    overflow: visible !important;
    flex-wrap: wrap !important;
    -webkit-line-clamp: none !important;
  }
  body :not(#none, img, svg, svg *, video, hr) { min-block-size: min-content !important; }
  ${fittingStyle}`;

const paragraphs = "p, div, figure, li, td";

/** A picture that begins a paragraph may be as wide as the page, and an indent would push it over the edge. */
function keepPictures(document: Document) {
  for (const picture of document.querySelectorAll("body :is(img, svg, video)")) {
    for (let box: Element | null = picture; box && box !== document.body; box = box.parentElement)
      mayStandAlone(box);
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
  const view = document.defaultView;
  const direction = view?.getComputedStyle(document.body).writingMode;
  const rooms = new Map<Element | null, RoomBefore>();
  // The page has margins of its own.
  document.body.style.setProperty("margin", "0", "important");
  for (const element of document.querySelectorAll<HTMLElement>("body, body :not(svg, svg *)")) {
    const length = element.textContent?.trim().length ?? 0;
    const look = length > 0 && view?.getComputedStyle(element);
    if (!look) continue;
    const set = (name: string, value: string) => element.style.setProperty(name, value, "important");
    const isBeside = look.position === "absolute" || look.position === "fixed";
    // Texts for screen readers alone.
    if (isBeside && (look.clip !== "auto" || look.clipPath !== "none")) set("display", "none");
    else if (isBeside) set("position", "static");
    if (look.position === "relative") set("inset-inline", "auto");
    if (look.whiteSpace === "nowrap") set("white-space", "normal");
    if (look.whiteSpace === "pre") set("white-space", "pre-wrap");
    const room = keepLines(element, look, length, rooms.get(element.parentElement));
    rooms.set(element, room);
    if (element.matches("ol, ul")) keepNumbers(element, look);
    if (length <= longText) {
      mayBeHeading(element, look, room.letter);
      continue;
    }
    if (element !== document.body) keepBoxes(element, look);
    if (/^inline-|grid$|box$/.test(look.display)) set("display", "block");
    // Lines that run across those of the page would be cut by its edge.
    if (look.writingMode !== direction) set("writing-mode", "inherit");
  }
  keepPictures(document);
}
