/*
 * Checks which lengths `withShrinkingSides` rewrites, with each generated `max(…)` folded to a `~`
 * so that the cases stay readable.
 */
import { withShrinkingSides } from "./room-for-lines";

test.each([
  ["margin: 1em 2em", "margin: 1em ~2em 1em ~2em"],
  ["PADDING:.5in;color:red", "PADDING: .5in ~.5in .5in ~.5in;color:red"],
  ["p { margin: 0 auto 1em -5%!important }", "p { margin: 0 auto 1em ~-5%!important }"],
  ["margin-left: 3em; margin-top: 3em", "margin-left: ~3em; margin-top: 3em"],
  ["padding-inline-start: 40px", "padding-inline-start: ~40px"],
  ["text-indent: 0; margin: inherit", "text-indent: 0; margin: inherit"],
  ["margin: 0 calc(1em + 2px); scroll-margin: 1em", "margin: 0 calc(1em + 2px); scroll-margin: 1em"],
])("only what stands beside a text shrinks: %s", (css, expected) => {
  // `\1` demands the same length twice, and the limit must be 0px: an indent, limited at 1.5em,
  // would not fold.
  const shrinking = /max\(var\(--room, 1\) \* (\S+), min\(\1, 0px\)\)/g;
  expect(withShrinkingSides(css).replace(shrinking, "~$1")).toBe(expected);
});
