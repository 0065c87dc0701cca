/** So much text is no label or button, which may stay as it is. */
export const longText = 60;

/** What a line keeps for its words, in their own size, whatever a book puts beside or before them. */
const leastLine = 12;
/** So much of what a book wants beside a text remains, so that first lines may hang in it. */
const leastSide = "10%";
/** Boxes within boxes would take a share each, until no word is left whole: they leave this much to the text. */
const leastBox = "8rem";
const leastOf = (count: number) => `min(${leastSide}, (100% - ${leastBox}) / ${count})`;
const sides = ["margin-inline-start", "margin-inline-end", "padding-inline-start", "padding-inline-end"];

/** A margin or a padding that a book wants. A chapter that is not drawn yet tells shares of its page as they are. */
type Side = { name: string; size: string; amount: number };

const sidesOf = (look: CSSStyleDeclaration): Side[] =>
  sides.flatMap((name) => {
    const size = look.getPropertyValue(name);
    const amount = Number.parseFloat(size);
    return amount ? [{ name, size, amount }] : [];
  });

const isStart = ({ name }: { name: string }) => name.endsWith("start");

/** A side, less where that would take the text's own room, and never so that the text leaves the page. */
function sizeWithin(side: Side, wanted: Side[], length: number) {
  const others = wanted.filter((other) => other !== side).map(({ size }) => ` - ${size}`);
  const line = `${Math.min(leastLine, length)}em`;
  return `max(0px, min(${side.size}, max(${leastOf(wanted.length)}, 100% - ${line}${others.join("")})))`;
}

/** What lies between a text and the edge of its page: pixels, and whether larger letters leave them as they are. */
export type RoomBefore = {
  size: number;
  isKept: boolean;
  /** How large the letters of running text are. */
  letter: number;
};

/** Where a first line begins, if that must change. It may hang in the room before its text, `own` being the text's own. */
function firstLineWithin({ textIndent, fontSize }: CSSStyleDeclaration, room: RoomBefore, own: string[]) {
  const indent = Number.parseFloat(textIndent);
  if (indent < 0 && !(room.isKept && -indent <= room.size)) {
    const least = `min(${leastOf(1)}, ${Math.max(0, room.size)}px)`;
    return `max(${textIndent}, -1 * max(0px, ${[least, own.join(" + ")].filter(Boolean).join(", ")}))`;
  }
  if (indent > 3 * Number.parseFloat(fontSize))
    return `min(${textIndent}, max(${leastSide}, 100% - ${leastLine}em))`;
}

/** Keeps the lines of an element wide enough for words. Gives the room before them. */
export function keepLines(
  element: HTMLElement,
  look: CSSStyleDeclaration,
  length: number,
  before: RoomBefore = { size: 0, isKept: true, letter: Number.parseFloat(look.fontSize) },
) {
  const wanted = look.display.startsWith("table-") ? [] : sidesOf(look);
  // A short text with little beside it has room at every size. To say so of each would take a dictionary seconds.
  const slight = 2 * before.letter;
  const isSlight = ({ size, amount }: Side) =>
    amount > 0 && amount <= (size.endsWith("%") ? Number.parseFloat(leastSide) : slight);
  const size = wanted.filter(isStart).reduce((sum, { amount }) => sum + amount, before.size);
  const hasRoom = wanted.length === 0 || (length <= longText && wanted.every(isSlight) && size <= 2 * slight);
  const room: RoomBefore = { ...before, size, isKept: before.isKept && hasRoom };

  const sizes = hasRoom
    ? []
    : wanted.map((side) => ({ name: side.name, size: sizeWithin(side, wanted, length) }));
  const set = (name: string, value: string) => element.style.setProperty(name, value, "important");
  const own = sizes.filter(isStart).map(({ size }) => size);
  const indent = look.display !== "inline" && firstLineWithin(look, room, own);
  if (indent) set("text-indent", indent);
  for (const { name, size } of sizes) set(name, size);
  const margins = sizes.filter(({ name }) => name.startsWith("margin")).map(({ size }) => ` - ${size}`);
  if (margins.length > 0) set("max-inline-size", `calc(100%${margins.join("")})`);
  return room;
}

/** Boxes that a book sets beside each other stand below each other where they would be too narrow for words. */
export function keepBoxes(element: HTMLElement, look: CSSStyleDeclaration) {
  const { display, width, columnCount } = look;
  const set = (name: string, value: string) => element.style.setProperty(name, value, "important");
  // All or nothing: what is left beside a box would be too narrow for the text around it.
  if (width !== "auto" && !/^(inline|table)/.test(display))
    set("inline-size", `max(${width}, min(100%, (${leastBox} - ${width}) * 999))`);
  if (columnCount !== "auto") set("column-width", leastBox);
  if (display !== "flex") return;
  for (const child of element.children)
    if ((child.textContent?.length ?? 0) > longText)
      (child as HTMLElement).style.setProperty("min-inline-size", `min(100%, ${leastBox})`, "important");
}

/** What a page keeps free at its side, at least. */
const pageSide = "4%";

/** Large letters would take the numbers of a list, or its dots, over the edge of the page. */
export function keepNumbers(list: HTMLElement, look: CSSStyleDeclaration) {
  const item = list.firstElementChild;
  const view = list.ownerDocument.defaultView;
  if (!item || !view || list.parentElement?.closest("ol, ul")) return;
  const { listStyleType, listStylePosition } = view.getComputedStyle(item);
  if (listStyleType === "none" || listStylePosition === "inside") return;
  const last = (Number(list.getAttribute("start")) || 1) + list.childElementCount - 1;
  const width = list.localName === "ol" ? 0.9 + 0.6 * String(last).length : 1;
  const sizeOf = (name: string) => list.style.getPropertyValue(name) || look.getPropertyValue(name);
  const margin = sizeOf("margin-inline-start").replace("auto", "0px");
  const least = `${width}em - ${pageSide} - ${margin}`;
  list.style.setProperty(
    "padding-inline-start",
    `max(${sizeOf("padding-inline-start")}, ${least})`,
    "important",
  );
}
