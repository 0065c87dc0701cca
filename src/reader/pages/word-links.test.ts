import { wordContext, wordLinks } from "./word-links";

/** Each word that leads to its meaning, in brackets. */
const marked = (html: string) => wordLinks(html).replace(/<a href="brimvex-word:([^"]*)">.*?<\/a>/g, "[$1]");

test.each([
  ["<p>It isn't well-known.</p>", "<p>[It] [isn't] [well-known].</p>"],
  ["don&#39;t &mdash; don&rsquo;t", "[don't] &mdash; [don%E2%80%99t]"],
  ["a café in 1999", "[a] [caf%C3%A9] [in] 1999"],
  ["<code>let a</code> b <pre>c <b>d</b></pre> e", "<code>let a</code> [b] <pre>c <b>d</b></pre> [e]"],
  ['<a href="x">see here</a> now', '<a href="x">see here</a> [now]'],
  ["<abbr>etc</abbr>. 汉字", "<abbr>[etc]</abbr>. 汉字"],
])("%s", (html, expected) => expect(marked(html)).toBe(expected));

test.each([
  [
    "a whole word, not its letters in another",
    "<p>The rain stopped. Later he left.</p>",
    "he",
    "Later he left.",
  ],
  ["the text as it is read", "<p>Our <b>R</b>&amp;D grew.</p><p>So did we.</p>", "D", "Our R&D grew."],
  ["a word without an end mark", "<p>Gone, and <i>gone</i> again</p>", "again", "Gone, and gone again"],
])("the sentence of %s", (_, html, word, sentence) => expect(wordContext(html, word)).toBe(sentence));

test("a word that comes twice is taken from the sentence that was pressed", () => {
  const html = wordLinks("<p>We ran. They ran too! Who ran?</p>");
  expect([1, 3, 6].map((link) => wordContext(html, "ran", link))).toEqual([
    "We ran.",
    "They ran too!",
    "Who ran?",
  ]);
});

test("an endless sentence is cut around the word", () => {
  const text = `${"a ".repeat(700)}here ${"b ".repeat(700)}`;
  const context = wordContext(`<p>${text}</p>`, "here");
  expect(context.length).toBeLessThanOrEqual(1000);
  expect(context).toMatch(/a here b/);
});
