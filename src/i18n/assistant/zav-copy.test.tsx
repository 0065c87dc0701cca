/*
 * Checks the assistant's texts along both ways they are served: merged into the interface's own
 * bundle, and through a separate translator with a fixed language. It also compares the shape of
 * each language's tree with the English one.
 */
import { i18n } from "../runtime";
import { addZavInterfaceTexts } from "./interface-texts";
import { zavCopy } from "./zav-copy";
import { getZavTranslation } from "./zav-translation";

type Tree = { [key: string]: string | Tree };

/** Each text's key, with the values it names. A count has one row or one for each form. */
const rows = (tree: Tree, path = ""): string[] =>
  Object.entries(tree).flatMap(([key, value]) =>
    typeof value === "string"
      ? `${path}${key.replace(/_(one|other)$/, "")} ${(value.match(/\{\{\w+\}\}/g) ?? []).sort().join("")}`
      : rows(value, `${path}${key}.`),
  );
/**
 * Plural forms lose their suffix and collapse in the set, so a language with only an `_other` row
 * still equals English with `_one` and `_other`, provided that the placeholders agree.
 */
const sortedRows = (tree: Tree) => [...new Set(rows(tree))].sort();

test.each(Object.entries(zavCopy))("%s has the keys and placeholders of the English texts", (_, tree) => {
  expect(sortedRows(tree)).toEqual(sortedRows(zavCopy["en-US"]));
});

test("the interface shows suggestions in its language and keeps the chat texts that it has", async () => {
  const before = i18n.getResource("en-US", "translation", "zav") as Tree;
  // Copied before the merge, so that a top-level key lost by it would still be expected below.
  const chatTexts = { ...before };
  addZavInterfaceTexts();
  expect(i18n.getResource("en-US", "translation", "zav")).toMatchObject(chatTexts);
  // The angle brackets show that values are inserted without HTML escaping.
  const page = (lng: string) => i18n.t("zav.suggestions.page", { lng, value: "<3>" });
  expect(["en-US", "ja-JP", "de-DE", "ko-KR", "hi-IN"].map(page)).toEqual([
    "Page <3>",
    "<3>ページ",
    "Seite <3>",
    "<3>페이지",
    "पेज <3>",
  ]);
});

test("a translator keeps to the language that it was asked for", () => {
  const expired = (language: string) => getZavTranslation(language).t("zav.memorySettings.expired");
  // Matching takes the first two letters and respects case: "en-GB" finds English, while "EN-us"
  // and "fr-FR" match nothing and fall to Chinese.
  expect(["en-GB", "fr-FR", "EN-us", "", "zh-TW"].map(expired)).toEqual([
    "Expired",
    "已过期",
    "已过期",
    "已过期",
    "已过期",
  ]);
  expect(getZavTranslation("de-AT").i18n.language).toBe("de-DE");
  const { t } = getZavTranslation("en");
  expect([1, 3].map((count) => t("settings.learningBatchSizeOption", { count }))).toEqual([
    "1 word",
    "3 words",
  ]);
});
