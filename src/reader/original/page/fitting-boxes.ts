/** A table that has no room gives up first what its cells keep free, then whole words. */
const tight = "data-tight";
const broken = "data-broken";
const leastPadding = 0.3;

/** What a book sets beside its lines, and what of that leaves no room for them. */
const beside = "data-beside";
const alone = "data-alone";
/** In letters of running text. */
const leastBeside = 6;

/** A heading, and its letters where they would break a word of it. */
const heading = "data-heading";
const smaller = "data-smaller";
const headingSize = "--heading-size";
/** Letters of a heading are that much larger than those of the text. */
const leastLarger = 1.2;

export const fittingStyle = `
  [${tight}]:not(#none) { padding-inline: ${leastPadding}em !important; }
  [${broken}]:not(#none) { overflow-wrap: anywhere !important; }
  [${alone}]:not(#none) { float: none !important; display: block !important; }
  [${heading}]:not(#none) { overflow-wrap: normal !important; }
  [${smaller}]:not(#none) { font-size: var(${headingSize}) !important; overflow-wrap: break-word !important; }`;

const lookOf = (element: Element) => (element.ownerDocument.defaultView ?? window).getComputedStyle(element);

/** For pictures and the boxes around them: initials stay beside their paragraph. */
export function mayStandAlone(box: Element) {
  if (lookOf(box).float !== "none") box.setAttribute(beside, "");
}

type Side = "marginInlineStart" | "marginInlineEnd" | "paddingInlineStart" | "paddingInlineEnd";

const widthOf = (look: CSSStyleDeclaration, ...sides: Side[]) =>
  sides.reduce((sum, side) => sum + (Number.parseFloat(look[side]) || 0), 0);

function fitBeside(document: Document) {
  const letter = Number.parseFloat(lookOf(document.documentElement).fontSize);
  const leavesNoRoom = (box: HTMLElement) => {
    let line = box.parentElement;
    // Elements within a line have no width of their own.
    while (line && line.clientWidth === 0) line = line.parentElement;
    if (!line) return false;
    const room = line.clientWidth - widthOf(lookOf(line), "paddingInlineStart", "paddingInlineEnd");
    const width = box.offsetWidth + widthOf(lookOf(box), "marginInlineStart", "marginInlineEnd");
    return room - width < leastBeside * letter;
  };
  const boxes = [...document.querySelectorAll<HTMLElement>(`[${beside}]`)];
  for (const box of boxes.filter(leavesNoRoom)) box.setAttribute(alone, "");
}

/** `letter` is the size of the running text. */
export function mayBeHeading(element: Element, look: CSSStyleDeclaration, letter: number) {
  const isLarge = Number.parseFloat(look.fontSize) > leastLarger * letter;
  if (isLarge && look.display !== "inline" && look.float === "none") element.setAttribute(heading, "");
}

function fitHeadings(document: Document) {
  const headings = [...document.querySelectorAll<HTMLElement>(`[${heading}]`)];
  const tooLong = headings.flatMap((element) => {
    const { clientWidth, scrollWidth } = element;
    const size = (0.97 * Number.parseFloat(lookOf(element).fontSize) * clientWidth) / scrollWidth;
    return scrollWidth > clientWidth ? [{ element, size }] : [];
  });
  for (const { element, size } of tooLong) {
    element.style.setProperty(headingSize, `max(1rem, ${size}px)`);
    element.setAttribute(smaller, "");
  }
}

function fitTables(document: Document) {
  const tables = [...document.querySelectorAll("table")];
  const isTooWide = (table: HTMLTableElement) => {
    const box = table.parentElement ?? document.body;
    const before = widthOf(lookOf(table), "marginInlineStart") + widthOf(lookOf(box), "paddingInlineStart");
    return before + table.offsetWidth > box.clientWidth + 1;
  };
  const hasRoomBeside = (cell: Element) => {
    const look = lookOf(cell);
    const padding = widthOf(look, "paddingInlineStart", "paddingInlineEnd");
    return padding > 2 * leastPadding * Number.parseFloat(look.fontSize);
  };
  const cells = tables.filter(isTooWide).flatMap((table) => [...table.querySelectorAll("td, th")]);
  for (const cell of cells.filter(hasRoomBeside)) cell.setAttribute(tight, "");
  for (const table of tables.filter(isTooWide)) table.setAttribute(broken, "");
}

/** For a chapter that has been laid out, and each time that its letters or its page have another size. */
export function fitBoxes(document: Document) {
  // Where lines run down the page, its width says nothing of their room.
  if (lookOf(document.body).writingMode !== "horizontal-tb") return;
  for (const name of [tight, broken, alone, smaller])
    for (const element of document.querySelectorAll(`[${name}]`)) element.removeAttribute(name);
  fitBeside(document);
  fitHeadings(document);
  fitTables(document);
}
