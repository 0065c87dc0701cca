/*
 * Checks the text and word names of a page, and the sentence around a selection, on small parsed
 * chapters.
 */
import { selectedSentence, shownText } from "./shown-text";

const document = parseDocument(
  `<html xmlns="http://www.w3.org/1999/xhtml"><head/><body><h1>One</h1><p>Two <em>th&#173;ree</em></p><p>don’t</p></body></html>`,
);
const [heading, paragraph, last] = document.body.children;

function textFrom(start: Node | null | undefined) {
  const range = document.createRange();
  range.setStart(start as Node, 0);
  // Offset 5 is the end of "don’t", so the range runs from the given node to the end of the
  // chapter.
  range.setEnd(last?.firstChild as Node, 5);
  return shownText(range, 4);
}

test("words keep their names on whatever page they fall, and blocks do not run together", () => {
  const all = textFrom(heading?.firstChild);
  expect(all.excerpt).toBe("One Two three don’t");
  expect(new Set(all.wordKeys).size).toBe(4);
  // Starting one block later drops the first word and leaves the other names alike, since they
  // count from the chapter's beginning, not the page's.
  expect(textFrom(paragraph?.firstChild).wordKeys).toEqual(all.wordKeys.slice(1));
});

test("a chosen word has the sentence that it was chosen in, not the first that holds it", () => {
  const text = parseDocument(
    `<html xmlns="http://www.w3.org/1999/xhtml"><head/><body><p>We ran.</p><p>They <b>ran</b><br/>too! Who ran?</p></body></html>`,
  );
  const [, second] = text.body.children;
  const choose = (node: Node | null | undefined, from: number, to: number) => {
    const range = text.createRange();
    range.setStart(node as Node, from);
    range.setEnd(node as Node, to);
    return selectedSentence(range, range.toString().trim());
  };
  expect(choose(second?.querySelector("b")?.firstChild, 0, 3)).toBe("They ran too!");
  // The `br` holds no text of its own; without a space in its place this would read "ranToo"-like,
  // as one word.
  expect(choose(second?.lastChild, 8, 12)).toBe("Who ran?");
  // These eight characters are "too! Who", which belong to two sentences.
  expect(choose(second?.lastChild, 0, 8)).toBeUndefined();
});
