import { damagedCopyText } from "@/library/offline/offline-records";

const known = new Map([
  ["EPUB release changed; reopen the book", "EPUB 版本已变化，请重新打开书籍。"],
  ["Downloaded EPUB artifact failed verification", damagedCopyText],
]);

/** What a learner is told. The book's files and the page that draws it word their errors for developers, in English. */
export function bookFailureText(message: string) {
  if (/^EPUB (?:archive|artifact|entry|expansion)\b.* limit$/.test(message))
    return "这本书太大，无法按原书版式显示。";
  return known.get(message) ?? (/\p{Script=Han}/u.test(message) ? message : "原书页面无法加载，请重试。");
}
