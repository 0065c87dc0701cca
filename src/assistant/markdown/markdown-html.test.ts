import { markdownHtml } from "./markdown-html";

/** What a reader sees. */
const shown = (html: string) =>
  html
    .replace(/<br>\n?/g, "\n")
    .replace(/<[^>]*>/g, "")
    .replaceAll("&lt;", "<")
    .replaceAll("&gt;", ">")
    .replaceAll("&amp;", "&")
    .trim();

test.each([
  "provide <sb> with <sth>",
  "if a<b then b>a",
  "1~2 ~ 3~4",
  "2*3*4",
  "snake_case & <!-- more -->",
  "[sb]: somebody",
  "<div>\nfirst\nsecond\n</div>",
  "3. Oktober\n1. Mai",
  "+ to do\n> 5 years\n___",
  "I don`t, he can`t ¯\\_(ツ)_/¯",
  "depend [sb](on), ![sth](x)",
])("nothing of %j is lost", (text) => {
  expect(shown(markdownHtml(text, true))).toBe(text);
});

test("what a learner marks as important still is", () => {
  expect(markdownHtml("- **calm** and *still*, ~~loud~~\n- [x] 注意**重点**", true)).toBe(
    "<ul>\n<li><strong>calm</strong> and <em>still</em>, <del>loud</del></li>\n<li>[x] 注意<strong>重点</strong></li>\n</ul>\n",
  );
});
