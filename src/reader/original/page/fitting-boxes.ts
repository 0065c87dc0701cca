import { room } from "./room-for-lines";

/** What a book sets beside its text: boxes that float or have a width of their own. */
export const beside = "data-beside";
/** What may begin further left than the box it stands in. */
export const hanging = "data-hanging";
/** Headings and names: their words are broken only where nothing else helps. */
export const whole = "data-whole";

// What becomes of those that have no room.
const alone = "data-alone";
const smaller = "data-smaller";
const tight = "data-tight";
const broken = "data-broken";
const numbered = "data-numbered";
const changes = [alone, smaller, tight, broken, numbered];

export const fittingStyle = `
  [${alone}]:not(#none) { margin-inline: 0 !important; text-indent: 0 !important; }
  [${alone}][${beside}]:not(#none) { float: none !important; display: block !important; }
  [${alone}][${beside}]:not(#none, img, svg, video) { inline-size: auto !important; flex-basis: 100% !important; }
  :has(> [${alone}]) > :not(#none, img, svg, video) { flex-basis: 100% !important; }
  [${whole}]:not(#none) { overflow-wrap: normal !important; }
  [${whole}][${beside}]:not(#none, [${alone}]) { min-inline-size: min-content !important; }
  [${smaller}]:not(#none) { font-size: var(--${smaller}) !important; overflow-wrap: break-word !important; }
  [${tight}]:not(#none) { ${room}: 0.2 !important; inline-size: auto !important; }
  [${broken}]:not(#none), [${broken}] :not(#none) { overflow-wrap: anywhere !important; }
  [${numbered}]:not(#none) { padding-inline-start: var(--${numbered}) !important; }`;

/** In letters of running text: a line that holds fewer is too short to read, unless its text ends there. */
const leastLine = 8;
/** So much must be left to the lines beside a box that floats. */
const leastBeside = 6;
/** In a box's own letters: one that is no higher holds a name or a date, which needs no more room. */
const twoLines = 3.5;

export const lookOf = (element: Element) =>
  (element.ownerDocument.defaultView ?? window).getComputedStyle(element);
const sum = (...sizes: string[]) => sizes.reduce((total, size) => total + (Number.parseFloat(size) || 0), 0);
const find = (document: Document, selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

// Of a box that runs on over several pages, "clientWidth" is its width on one of them; "offsetWidth" adds them up.
const marginsOf = (box: Element) => sum(lookOf(box).marginLeft, lookOf(box).marginRight);
const paddingsOf = (box: Element) => sum(lookOf(box).paddingLeft, lookOf(box).paddingRight);
const roomIn = (box: Element) => box.clientWidth - paddingsOf(box);
/** What a box leaves free of the line that it stands in; less than nothing if it is too wide. */
const roomBeside = (box: Element) => {
  let line = box.parentElement as Element;
  while (lookOf(line).display === "inline") line = line.parentElement as Element;
  return roomIn(line) - box.clientWidth - marginsOf(box);
};

/** Whether a box has too little room for its text, or leaves too little to the lines beside it. */
function isCramped(box: HTMLElement, letter: number) {
  const { float, fontSize } = lookOf(box);
  if (roomBeside(box) < (float === "none" ? -1 : leastBeside * letter)) return true;
  if (roomIn(box) >= leastLine * letter || !box.textContent?.trim()) return false;
  const hasTooLongWord = box.scrollWidth > box.clientWidth;
  // In a row the box itself is as high as its neighbours.
  const text = box.ownerDocument.createRange();
  text.selectNodeContents(box);
  return hasTooLongWord || text.getBoundingClientRect().height > twoLines * Number.parseFloat(fontSize);
}

/** By how much the sides of a chapter, or of a table in it, must shrink so that each text has a line to stand in. */
function roomForTexts(document: Document, letter: number) {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  const rooms = new Map<HTMLElement, number>();
  while (texts.nextNode()) {
    range.selectNodeContents(texts.currentNode);
    const [line, next] = range.getClientRects();
    // A text of one line has room enough.
    if (!line || !next || line.width >= leastLine * letter) continue;
    const text = texts.currentNode.parentElement as HTMLElement;
    const page = text.closest(`body, td, th, [${beside}]:not([${alone}])`) as HTMLElement;
    const spare = roomIn(page) - Math.min(leastLine * letter, 0.75 * roomIn(page));
    // Added up, since boxes within boxes may want more than there is, and none is narrower than nothing.
    let taken = Math.max(0, sum(lookOf(text).textIndent));
    for (let box = text; box !== page; box = box.parentElement as HTMLElement)
      taken += marginsOf(box) + paddingsOf(box);
    const owner = text.closest("html, table") as HTMLElement;
    if (taken > spare) rooms.set(owner, Math.min(rooms.get(owner) ?? 1, spare / taken));
  }
  return rooms;
}

/** How far it is from one page to the next. Measured, since whatever is rounded adds up over a long chapter. */
function pageWidthOf({ body, documentElement }: Document) {
  const [first, next] = body.getClientRects();
  return first && next ? Math.abs(next.left - first.left) : documentElement.clientWidth;
}

/** How far from the left edge of its page the text of a box begins. The middle of the box tells which page it is on. */
function startOf(box: Element, page: number) {
  const { left = 0, width = 0 } = box.getClientRects()[0] ?? {};
  const { paddingLeft, textIndent } = lookOf(box);
  return left - page * Math.floor((left + width / 2) / page) + sum(paddingLeft, textIndent);
}

/** All boxes have been measured by then: each look at a changed chapter would have it laid out anew. */
function resize(name: string, sizes: { box: HTMLElement; size: number }[]) {
  for (const { box, size } of sizes) {
    box.style.setProperty(`--${name}`, `${size}px`);
    box.setAttribute(name, "");
  }
}

/** Makes the letters of a heading smaller where they would break a word of it, but not smaller than the text. */
function fitHeadings(document: Document, letter: number) {
  const sizes = find(document, `[${whole}]`).flatMap((box) => {
    const own = Number.parseFloat(lookOf(box).fontSize);
    const fitting = (0.97 * own * box.clientWidth) / box.scrollWidth;
    return box.scrollWidth > box.clientWidth ? [{ box, size: Math.min(own, Math.max(letter, fitting)) }] : [];
  });
  resize(smaller, sizes);
}

/** A table that has no room gives up first what it keeps free, then whole words. */
function fitTables(document: Document) {
  const tables = find(document, "table");
  // The margins of a table in the middle are negative where it is wider than its page.
  const isTooWide = (table: HTMLElement) => roomBeside(table) + Math.min(0, marginsOf(table)) < -1;
  for (const change of [tight, broken])
    for (const table of tables.filter(isTooWide)) table.setAttribute(change, "");
}

/** Large letters would take the numbers of a list, or its dots, over the edge of the page. */
function fitNumbers(document: Document, page: number) {
  const paddings = find(document, ":is(ol, ul):not(:is(ol, ul) *)").flatMap((box) => {
    const item = box.firstElementChild;
    if (!item || lookOf(item).listStyleType === "none" || lookOf(item).listStylePosition === "inside")
      return [];
    const last = (Number(box.getAttribute("start")) || 1) + box.childElementCount - 1;
    const letters = box.localName === "ol" ? 0.9 + 0.6 * String(last).length : 1;
    const lack = letters * Number.parseFloat(lookOf(item).fontSize) - startOf(item, page);
    return lack > 0 ? [{ box, size: sum(lookOf(box).paddingLeft) + lack }] : [];
  });
  resize(numbered, paddings);
}

const fitted = new WeakMap<Document, string>();

/** For a chapter that has been laid out, and each time that its letters or its page may have another size. */
export function fitBoxes(document: Document) {
  const { body, documentElement: root } = document;
  // Where lines run down the page, its width says nothing of their room.
  if (lookOf(body).writingMode !== "horizontal-tb") return;
  const letter = Number.parseFloat(lookOf(root).fontSize);
  // The changes themselves have the chapter laid out anew.
  const layout = () => [letter, body.clientWidth, body.clientHeight].join();
  if (fitted.get(document) === layout()) return;

  for (const box of find(document, "html, table")) box.style.removeProperty(room);
  for (const change of changes)
    for (const element of find(document, `[${change}]`)) element.removeAttribute(change);
  const setAlone = (boxes: HTMLElement[]) => {
    for (const box of boxes) box.setAttribute(alone, "");
  };
  setAlone(find(document, `[${beside}]`).filter((box) => isCramped(box, letter)));
  const rooms = roomForTexts(document, letter);
  const least = rooms.get(root) ?? 1;
  for (const [box, own] of rooms) box.style.setProperty(room, `${Math.min(own, least)}`);
  const page = pageWidthOf(document);
  // A name that floats while it hangs has no width to keep other text away.
  const isInTheWay = ({ float, textIndent }: CSSStyleDeclaration) =>
    least < 1 && float !== "none" && sum(textIndent) < 0;
  setAlone(find(document, `[${hanging}]`).filter((box) => isInTheWay(lookOf(box)) || startOf(box, page) < 0));
  fitHeadings(document, letter);
  fitTables(document);
  fitNumbers(document, page);
  fitted.set(document, layout());
}
