/*
 * Checks that the words of HTML become links and that a pressed word leads back to its whole
 * sentence. Two tables try wordLinks and wordContext on short texts. A longer case follows a
 * press: a block is cut into pages, each fragment is drawn with links, and a link's index becomes
 * an anchor, which gives the sentence.
 */
import { paginateReaderBlocks } from "./pagination";
import { wordContext } from "./word-context";
import { pressedContext, pressedPlace, wordLinks } from "./word-links";

/** Each word that leads to its meaning, in brackets. */
const marked = (html: string) => wordLinks(html).replace(/<a href="brimvex-word:([^"]*)">.*?<\/a>/g, "[$1]");

// The brackets show the word from the link's address, not the visible text: `don&#39;t` comes out
// as `don't`, while a curly apostrophe is percent-encoded.
test.each([
  ["<p>It isn't well-known.</p>", "<p>[It] [isn't] [well-known].</p>"],
  ["don&#39;t &mdash; don&rsquo;t", "[don't] &mdash; [don%E2%80%99t]"],
  ["a café in 1999", "[a] [caf%C3%A9] [in] 1999"],
  ["<code>let a</code> b <pre>c <b>d</b></pre> e", "<code>let a</code> [b] <pre>c <b>d</b></pre> [e]"],
  ['<a href="x">see here</a> now', '<a href="x">see here</a> [now]'],
  ["<svg><title>Open menu</title></svg> now", "<svg><title>Open menu</title></svg> [now]"],
  ["<abbr>etc</abbr>. 汉字", "<abbr>[etc]</abbr>. 汉字"],
])("%s", (html, expected) => expect(marked(html)).toBe(expected));

// No position is passed, so the first whole word counts: "he" skips the letters inside "The" and
// finds "Later he left."
test.each([
  ["a whole word, not its letters in another", "The rain stopped. Later he left.", "he", "Later he left."],
  ["a word without an end mark", "Gone, and gone again", "again", "Gone, and gone again"],
  ["a word before a title", "No. Ask\n Mr. Lane; now. (He left.)", "ask", "Ask Mr. Lane; now."],
  ["a word behind a quotation", "“You ran.” (He did.) She left.", "left", "She left."],
  ["a word behind a quoted question", "Go. “One horse?” cried he.", "cried", "“One horse?” cried he."],
  ["a word behind marks within marks", `Go. "No, 'Stop!'"\n he said.`, "said", `"No, 'Stop!'" he said.`],
  ["a word behind a question in brackets", "We ran (why?) and ran.", "and", "We ran (why?) and ran."],
  ["a word behind a question without marks", "Whose is it? said he.", "said", "said he."],
])("the sentence of %s", (_, text, word, sentence) => expect(wordContext(text, word)).toBe(sentence));

test("a pressed word has its whole sentence, whichever page shows a part of it", () => {
  // The second sentence has 222 characters, far more than a page's capacity of 50, so it has to
  // run over several pages.
  const sentences = ["We ran.", `They ran ${"on and ".repeat(30)}on!`, "Our R&D ran, too."];
  // The reference `&amp;` is longer in the HTML than in the text, and "ran" stands in every
  // sentence, so only a correct text offset finds the right one.
  const html = `<p>${sentences.join(" ").replace("&", "&amp;").replaceAll("ran", "<b>ran</b>")}</p><p>We ran.</p>`;
  const none = { title: null, contentText: "", cues: [], translationText: null };
  const block = { ...none, id: "a", sectionId: "a", sectionIndex: 0, contentHtml: html };
  const pages = paginateReaderBlocks([block], { lineCapacity: 12, capacity: 50, lineHeight: 31 });
  const pressed = pages.flatMap(({ fragments }) =>
    fragments.flatMap((fragment) => {
      if (fragment.kind !== "html") return [];
      const drawn = wordLinks(fragment.html);
      // The links are counted anew in each fragment, as pressedPlace expects. The words here are
      // plain ASCII, so the address needs no decoding.
      return [...drawn.matchAll(/<a href="brimvex-word:(.*?)"/g)].map(([, word = ""], link) => [
        word,
        pressedContext(fragment, word, pressedPlace(fragment, drawn, link)),
      ]);
    }),
  );
  // Without enough pages no sentence would be cut, and the comparison below would prove little.
  expect(pages.length).toBeGreaterThan(3);
  const expected = [...sentences, "We ran."].flatMap((sentence) =>
    (sentence.match(/\w+/g) ?? []).map((word) => [word, sentence]),
  );
  // The order counts as well, so a word lost or doubled where a page ends fails here.
  expect(pressed).toEqual(expected);
});

test("an endless sentence is cut around the word", () => {
  // The word stands at 1400 of 2805 characters, so the cut runs from 1000 to 2000.
  const text = `${"a ".repeat(700)}here ${"b ".repeat(700)}`;
  const context = wordContext(text, "here");
  expect(context.length).toBeLessThanOrEqual(1000);
  expect(context).toMatch(/a here b/);
});
