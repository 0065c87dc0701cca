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
])("nothing of %j is lost", (text) => {
  expect(shown(markdownHtml(text, true))).toBe(text);
});

test("what a learner marks as important still is", () => {
  expect(markdownHtml("**calm** and *still*, ~~loud~~", true)).toContain(
    "<strong>calm</strong> and <em>still</em>, <del>loud</del>",
  );
});
