/*
 * Runs localizeMobileCopy and localizeMobileNode against the real copy tables and patterns, so a
 * reworded row there can change what is expected here. The first tests pin the order of the
 * look-up, the handling of child arrays, and how values and percentages enter a text. The
 * remaining tests walk through whole tables and check rules that every row has to keep, which
 * covers new rows without new cases.
 */
import { assistantCopyTables } from "./assistant/copy-tables";
import { addCopyTables, copyTables } from "./copy";
import { mobileCopyPatterns } from "./copy-patterns";
import { fillCopy, oneOf } from "./fill-copy";
import { localizeMobileCopy, localizeMobileNode } from "./localizer";
import { resources } from "./resources";

// Runs while the module loads, before any test body looks up a copy or walks through the tables.
addCopyTables(assistantCopyTables);

// Each row holds the copy, the language, the call site's English and the expected text. An empty
// English text counts as given: for "关闭" the ?? keeps "", no pattern matches, and the closing ??
// returns "" instead of "Turn off". Chinese returns before the copy is trimmed, which is why " 保存
// " keeps its spaces there and " NEW" misses the status codes.
test.each([
  // Exact rows, with the white space around the copy left out of the look-up
  ["保存", "en-US", undefined, "Save"],
  [" 保存 ", "de-DE", undefined, "Speichern"],
  [" 保存 ", "zh-CN", undefined, " 保存 "],
  [" · 不可用", "ja-JP", undefined, " · 利用不可"],
  ["加载中...", "de-DE", undefined, "Wird geladen …"],
  ["   ", "ko-KR", undefined, "   "],
  // The call site's English wins over the English table, but not over a translation
  ["关闭", "en-US", undefined, "Turn off"],
  ["关闭", "en-US", "Close", "Close"],
  ["关闭", "ja-JP", "Close", "オフにする"],
  ["关闭", "en-US", "", ""],
  ["该复习了", "hi-IN", undefined, "Time to review"],
  ["该复习了", "fr-FR", undefined, "Time to review"],
  ["短期巩固", "en-US", undefined, "短期巩固"],
  ["短期巩固", "en-US", "Short-term", "Short-term"],
  // Patterns before English
  ["新卡 3 · 复习 4 · 巩固 5", "en-US", "Given", "Given"],
  ["新卡 3 · 复习 4 · 巩固 5", "ja-JP", "Given", "新規 3 枚 · 復習 4 枚 · 定着練習 5 枚"],
  // Of two rows that match, the first decides
  ["18 px · 行距 28.8 px", "en-US", undefined, "18 px · Line height 28.8 px"],
  ["已搜索 3/10 章 · 25 个结果", "hi-IN", undefined, "10 में से 3 अध्याय खोजे · 25 नतीजे"],
  ["第 12 章", "en-US", undefined, "Chapter 12"],
  ["已连接 百度网盘", "en-US", undefined, "Connected to Baidu Netdisk"],
  ["已连接 百度网盘", "de-DE", undefined, "Mit 百度网盘 verbunden"],
  ["1 词", "en-US", undefined, "1 word"],
  ["1,000 词", "en-US", undefined, "1,000 words"],
  ["搜索命中：one\ntwo", "en-US", undefined, "Search match: one\ntwo"],
  ["来源：one\ntwo", "en-US", undefined, "来源：one\ntwo"],
  ["每天 8:00 提醒", "en-US", undefined, "每天 8:00 提醒"],
  // Captured text is never read as a template
  ["目录 {2} $& · 第 3 页", "en-US", undefined, "Directory {2} $& · Page 3"],
  // One thing and the name of a list of them are the same word in Chinese only
  ["书籍", "de-DE", undefined, "Bücher"],
  [oneOf("书籍"), "de-DE", undefined, "Buch"],
  [oneOf("书籍"), "zh-CN", undefined, "书籍"],
  // Status codes are data; other English words are not
  ["NEW", "zh-CN", undefined, "新加入"],
  [" NEW", "zh-CN", undefined, " NEW"],
  ["NEW", "ja-JP", undefined, "NEW"],
  ["constructor", "zh-CN", undefined, "constructor"],
  ["toString", "ja-JP", undefined, "toString"],
  ["__proto__", "en-US", undefined, "__proto__"],
])("%j in %s beside the English %j reads %j", (copy, language, english, shown) => {
  expect(localizeMobileCopy(copy, language, english)).toEqual(shown);
});

// An empty array passes the check for plain parts and joins to "". In the last case the icon, and
// then the null, fail that check, so the parts are localized one by one and the nesting stays.
test("joins the words and numbers of a text widget, and localizes around its elements", () => {
  // Whatever is neither a string, a number nor an array is handed back untouched, so a bare object
  // will do as an element.
  const icon = { type: "icon" } as never;
  expect(localizeMobileNode([12, " 个词句"], "ja-JP")).toBe("12 件");
  expect(localizeMobileNode([], "en-US")).toBe("");
  expect(localizeMobileNode(12, "en-US")).toBe(12);
  expect(localizeMobileNode([icon, ["保存", null]], "en-US")).toEqual([icon, ["Save", null]]);
});

// The names look like copy, placeholders or replacement patterns, and still have to come out
// unchanged. The number 1000 is grouped for the language, as 1.000 in German, while the string
// "1000" stays as it is.
test.each([
  [{ count: 1, name: "保存" }, "en-US", "1 word in 保存"],
  [{ count: 2, name: '{count} $& "\n' }, "en-US", '2 words in {count} $& "\n'],
  [{ count: 1000, name: "来源：BBC" }, "zh-CN", "来源：BBC 有 1,000 词"],
  [{ count: 1000, name: "1000" }, "de-DE", "1.000 words in 1000"],
])("%j is put into copy as it is, after the translation", (values, language, shown) => {
  const copy = fillCopy("{name} 有 {count} 词", values);
  const english = "{count} {count:word|words} in {name}";
  expect(localizeMobileCopy(copy, language, english)).toBe(shown);
  // A filled copy is not joined with its neighbours, so the result is an array here and not one
  // string.
  expect(localizeMobileNode(["← ", copy], "zh-CN")).toEqual(["← ", localizeMobileCopy(copy, "zh-CN")]);
});

test("a percentage is written with its sign as readers of the language do, fractions included", () => {
  const read = (language: string) =>
    localizeMobileCopy(fillCopy("已阅读 {percent}", { percent: 12.5 }), language);
  expect(read("zh-CN")).toBe("已阅读 12.5%");
  // German puts a no-break space before the sign, which \s matches.
  expect(read("de-DE")).toMatch(/^12,5\s%/);
});

test("every translation has room for the values of its Chinese text", () => {
  // Finds plain placeholders only, each once: "{count} {count:word|words} in {name}" gives count
  // and name. A translation may therefore repeat a value, but not drop or invent one.
  const names = (text: string) => [...new Set(text.match(/(?<=\{)\w+(?=\})/g))].sort();
  // Finds the values that choose between word forms, which are the names before a colon.
  const forms = (text: string) => text.match(/(?<=\{)\w+(?=:)/g) ?? [];
  for (const [copy, row] of copyTables.flatMap((table) => Object.entries(table())))
    for (const text of Object.values(row).filter(Boolean)) {
      // The text stands on both sides so that a failure shows which translation is at fault.
      expect({ text, names: names(text) }).toEqual({ text, names: names(copy) });
      // "count" alone tells one thing from many.
      expect([...names(copy), "count"]).toEqual(expect.arrayContaining(forms(text)));
    }
});

// A screen may hand a localized text to a widget that localizes it once more.
test("every translation stays as it is when it is localized again", () => {
  // Keeps the form after the bar, so "{count:word|words}" becomes "words", as it would read for
  // many.
  const texts = copyTables
    .flatMap((table) => Object.values(table()).flatMap((row) => Object.entries(row)))
    .map(([language, text]) => [language, text.replace(/\{\w+:[^|{}]*\|([^{}]*)\}/g, "$1")] as const);
  // Each numbered placeholder becomes 7. English may be a function of the first captured text, so
  // it is called with "7" as well.
  const filled = mobileCopyPatterns.flatMap(({ expression, en, ...templates }) =>
    Object.entries({ ...templates, en: typeof en === "string" ? en : en("7") }).map(
      ([language, template]) => [language, template.replace(/\{\d\}/g, "7")] as const,
    ),
  );
  const leaves = (tree: object): string[] =>
    Object.values(tree).flatMap((value) => (typeof value === "string" ? [value] : leaves(value)));
  const keyed = Object.entries(resources).flatMap(([language, tree]) =>
    leaves(tree).map((text) => [language, text] as const),
  );
  // A Japanese text can be spelled just like a Chinese key. It is then looked up again, and its
  // row has to give the same text.
  const changed = [...texts, ...filled, ...keyed].filter(
    ([language, text]) => localizeMobileCopy(text, language) !== text,
  );
  expect(changed).toEqual([]);
});

// The look-up stops at the first table that has the copy, so a second row elsewhere would never be
// read.
test("each copy stands in one table", () => {
  const copies = copyTables.flatMap((table) => Object.keys(table()));
  expect(copies.filter((copy, index) => copies.indexOf(copy) !== index)).toEqual([]);
});
