/*
 * Checks how ranges measured on a whole text land on a piece of it: with offset 5, a link from 4
 * to 9 is cut to 0 to 4 of "fghij", leaving "j" outside.
 */
import { renderEbookLinkedText } from "./ebook-linked-text";

const link = (start: number, end: number, href = "x") => ({ start, end, href });

test.each([
  ["a piece that begins within the link", "fghij", [link(4, 9)], 5, '<a href="x">fghi</a>j'],
  ["a link over an earlier one", "abcdef", [link(0, 4), link(2, 6)], 0, '<a href="x">abcd</a>ef'],
  ["links before and after the piece", "cd", [link(0, 2), link(4, 6)], 2, "cd"],
  [
    "marks",
    `R&D isn't "<b>"`,
    [link(0, 3, '"&')],
    0,
    `<a href="&quot;&amp;">R&amp;D</a> isn't &quot;&lt;b&gt;&quot;`,
  ],
])("%s", (_, text, links, offset, html) => expect(renderEbookLinkedText(text, links, offset)).toBe(html));
