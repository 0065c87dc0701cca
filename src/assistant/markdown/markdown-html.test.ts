/*
 * Checks the HTML made from Markdown, with `true` for what a learner typed and `false` for a
 * reply. Some tests compare only the words that `shown` leaves, others the exact HTML. `shown`
 * drops the tags before it turns entities back, or an escaped `<sb>` would vanish as if it were a
 * tag.
 */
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

// As a list, "3. Oktober" would lose its number here: HTML keeps that outside the text, and
// `shown` sees text alone.
test.each([
  "provide <sb> with <sth>",
  "if a<b then b>a",
  "1~2 ~ 3~4",
  "2*3*4, 2**3**4, 长*宽*高",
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

test.each([
  "have + <past participle>, verb + <object>",
  "<sb> is told\n\nthe base <form> of the verb\n\nand its <time>",
  "<th> in “this”\n\n<s> or <es>, but <a> before a <sub>ject",
  "每天 15~20 分钟，每周 3~5 次\n\n为~提供~ and be able to ~（~できる）",
])("the placeholders of %j stay", (reply) => {
  // The converter puts one line break between paragraphs where the reply has an empty line, so
  // breaks are doubled before comparing.
  expect(shown(markdownHtml(reply, false)).replaceAll("\n", "\n\n")).toBe(reply);
});

test("what a reply shapes its text with is HTML", () => {
  const shaped =
    'H<sub>2</sub>O<br><font color="red">red</font><ruby>港<rt>こう</rt></ruby><!-- port -->and <form><input>';
  // The end tag matters: a `<form>` that nobody closes is taken as a word, while `<br>` and
  // `<input>` need no end.
  expect(markdownHtml(`${shaped}</form>`, false)).toBe(`<p>${shaped}</form></p>\n`);
});

// The last row holds the limits as well: `x*(a+b)*c` has no wide letter beside its asterisks and
// keeps them.
test.each([
  ["**重点：**harbour", "<strong>重点：</strong>harbour"],
  ["注意**“harbour”**的用法", "注意<strong>“harbour”</strong>的用法"],
  ["**중요(important)**은, ~~「港」~~です", "<strong>중요(important)</strong>은, <del>「港」</del>です"],
  ["harbour**（𠮷）**is ***1.***第一", "harbour<strong>（𠮷）</strong>is <em><strong>1.</strong></em>第一"],
  ["**make.**/*做*，do**“做”**", "<strong>make.</strong>/<em>做</em>，do<strong>“做”</strong>"],
  ["中_“x”_中，（_重点_），x*(a+b)*c", "中_“x”_中，（<em>重点</em>），x*(a+b)*c"],
])("%s is marked although no space stands there", (text, html) => {
  expect(markdownHtml(text, false)).toBe(`<p>${html}</p>\n`);
});

test.each([
  ["A: Hi!\nB: **Bye.\nC**", "<p>A: Hi!<br>B: <strong>Bye.<br>C</strong></p>\n"],
  ["场景\n购物\n   -", "<p>场景<br>购物<br>-</p>\n"],
  ["场景\n---\n购物\n-", "<h2>场景</h2>\n<p>购物<br>-</p>\n"],
])("a reply keeps the lines of %j", (reply, html) => expect(markdownHtml(reply, false)).toBe(html));

// The `[x]` comes back as typed, because the renderer for learners' text returns a checkbox's raw
// characters.
test("what a learner marks as important still is", () => {
  expect(markdownHtml("- **calm** and *still*, ~~loud~~\n- [x] 注意**重点**", true)).toBe(
    "<ul>\n<li><strong>calm</strong> and <em>still</em>, <del>loud</del></li>\n<li>[x] 注意<strong>重点</strong></li>\n</ul>\n",
  );
});
