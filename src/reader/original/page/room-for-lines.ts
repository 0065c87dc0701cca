/**
 * The margins, paddings and indents of a book were made for wider pages. All those of a chapter shrink by one factor, so
 * that lines which belong together keep their order: the steps of a verse, or a name before what its owner says.
 */
export const room = "--room";
const shrinking = (length: string) => `calc(var(${room}, 1) * ${length})`;

/** Paragraphs whose first lines begin less far in can't be told apart. */
const leastIndent = "1.5em";

const lengthOnly = /^[-+]?(?:\d+|\d*\.\d+)(?:%|[a-z]+)$/i;
const sides =
  /(?<![\w-])(text-indent|(?:margin|padding)(?:-left|-right)?)\s*:\s*((?:auto|[-+.\d])[-+.\w%\s]*)(?=[;}!/]|$)/gi;

/** Writes the factor into the text of a style. There it costs nothing, and each unit keeps its meaning. */
export const withShrinkingSides = (css: string) =>
  css.replace(sides, (declaration, name: string, value: string) => {
    const shrink = (length: string) => (lengthOnly.test(length) ? shrinking(length) : length);
    const [top = "", right = top, bottom = top, left = right] = value.trim().split(/\s+/);
    if (/^(?:margin|padding)$/i.test(name))
      return `${name}: ${top} ${shrink(right)} ${bottom} ${shrink(left)}`;
    if (!lengthOnly.test(value.trim())) return declaration;
    return name.toLowerCase() === "text-indent"
      ? `${name}: max(${shrinking(top)}, min(${top}, ${leastIndent}))`
      : `${name}: ${shrinking(top)}`;
  });

/** What browsers keep free by themselves. Stands before the styles of the book. */
export const defaultSides = `
  :where(blockquote, figure) { margin-inline: ${shrinking("40px")}; }
  :where(dd) { margin-inline-start: ${shrinking("40px")}; }
  :where(ol, ul) { padding-inline-start: ${shrinking("40px")}; }`;
