/**
 * The margins, paddings and indents of a book were made for wider pages. All those of a chapter shrink by one factor, so
 * that lines which belong together keep their order: the steps of a verse, or a name before what its owner says.
 */
export const room = "--room";

/** Paragraphs whose first lines begin less far in can't be told apart. */
const leastIndent = "1.5em";

const isLength = /^[-+]?(?:\d+|\d*\.\d+)(?:%|[a-z]+)$/i;
const sides =
  /(?<![\w-])(text-indent|(?:margin|padding)(?:-left|-right|-inline-start|-inline-end)?)\s*:\s*((?:auto|[-+.\d])[-+.\w%\s]*)(?=[;}!/]|$)/gi;

/** A length that shrinks, a positive one no further than to `least`. What is no length stays: "0", "auto". */
const shrinking = (length: string, least = "0px") =>
  isLength.test(length) ? `max(var(${room}, 1) * ${length}, min(${length}, ${least}))` : length;

/** Writes the factor into the text of a style. There it costs nothing, and each unit keeps its meaning. */
export const withShrinkingSides = (css: string) =>
  css.replace(sides, (_, name: string, value: string) => {
    const [top = "", right = top, bottom = top, left = right] = value.trim().split(/\s+/);
    if (/^(?:margin|padding)$/i.test(name))
      return `${name}: ${top} ${shrinking(right)} ${bottom} ${shrinking(left)}`;
    return `${name}: ${shrinking(top, /indent/i.test(name) ? leastIndent : undefined)}`;
  });

/** What browsers keep free by themselves. Stands before the styles of the book. */
export const defaultSides = `
  :where(blockquote, figure) { margin-inline: ${shrinking("40px")}; }
  :where(dd) { margin-inline-start: ${shrinking("40px")}; }
  :where(ol, ul) { padding-inline-start: ${shrinking("40px")}; }`;
