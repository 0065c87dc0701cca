/*
 * Runs small chapters through originalBookDocument and compares the serialized text. It covers the
 * removal of scripts and outward addresses, sizes that become relative, the policy put into the
 * head, and the refusal of markup without a proper head and body.
 */
import { originalBookDocument } from "./book-document";

const { DOMParser, XMLSerializer } = parseDocument("<html xmlns='http://www.w3.org/1999/xhtml'/>")
  .defaultView as unknown as typeof globalThis;
// The code looks these up as globals when it is called, so they must be set before the first test
// runs.
Object.assign(globalThis, { DOMParser, XMLSerializer });

const chapter = (body: string, head = "") =>
  `<html xmlns="http://www.w3.org/1999/xhtml" xmlns:xlink="http://www.w3.org/1999/xlink"><head>${head}</head><body>${body}</body></html>`;
const bodyOf = (markup: string) => /<body>(.*)<\/body>/.exec(originalBookDocument(markup))?.[1];

// Parsing an address drops a line break inside its scheme, so the split one still counts as
// javascript:.
test.each([
  ['<p onclick="x()">a</p>', "<p>a</p>"],
  // It keeps its place: the elements behind it are counted by it.
  ['<script src="x.js">x()</script><p>a</p>', "<script></script><p>a</p>"],
  ['<img src="a.png" srcset="https://x.example/b.png 2x"/>', '<img src="a.png"/>'],
  ['<img src=" https://x.example/a.png"/>', "<img/>"],
  ['<img src="//x.example/a.png"/>', "<img/>"],
  ['<img src="data:image/png;base64,AA=="/>', '<img src="data:image/png;base64,AA=="/>'],
  ['<a href="two.xhtml#note" target="_top">a</a>', '<a href="two.xhtml#note">a</a>'],
  ['<a href="https://x.example/?q=1">a</a>', '<a href="https://x.example/?q=1">a</a>'],
  ['<a href="java&#10;script:x()">a</a>', "<a>a</a>"],
  ['<a href="data:text/html,a">a</a>', "<a>a</a>"],
])("%s becomes %s", (before, after) => {
  // Serializers differ in how they close an empty element.
  const plain = (markup?: string) =>
    markup?.replaceAll(" />", "/>").replaceAll("<script/>", "<script></script>");
  expect(plain(bodyOf(chapter(before)))).toBe(after);
});

test("text whose size is given in the chapter itself grows with all the other", () => {
  const text = originalBookDocument(
    chapter(
      '<p style="font-size: 12pt; width: 8px">a</p>',
      "<style>p { font: 24px/1.5 serif } i { font: small-caps x-large 'Gill Medium' }</style>",
    ),
    true,
  );
  // 12pt / 12 gives 1rem; the width is no font size and stays in px.
  expect(text).toContain('<p style="font-size: 1rem; width: 8px">');
  // 24px / 16 and x-large, 24 sixteenths, both give 1.5rem, while Medium belongs to a quoted name.
  expect(text).toContain("p { font: 1.5rem/1.5 serif } i { font: small-caps 1.5rem 'Gill Medium' }");
});

test("a chapter gets a policy before anything else, and loses its own orders to the browser", () => {
  const text = originalBookDocument(
    chapter("", '<meta http-equiv="refresh" content="0;url=https://x.example"/>'),
  );
  // A policy in a meta element does not bind what stands before it, hence the first place.
  expect(text).toMatch(
    /<head><meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'none'/,
  );
  expect(text).not.toContain("refresh");
});

test.each(["<html><body></html>", "<p/>", ""])("what is no chapter is refused: %s", (markup) => {
  expect(() => originalBookDocument(markup)).toThrow("Invalid original EPUB XHTML");
});
