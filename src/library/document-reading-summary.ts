import { asNumber, asRecord } from "@/model/record-fields";

/** How far a document was read, else how long it is, as Chinese copy. Takes a document of any list reply. */
export function documentReadingSummary(document: unknown) {
  const { type, progress, wordCount, sectionCount } = asRecord(document);
  const percent = asNumber(progress, "percent");
  if (percent !== undefined) return `已阅读 ${percent}%`;
  const words = asNumber(wordCount);
  if (type !== "book" && words) return `${words} 词`;
  const sections = asNumber(sectionCount);
  return sections === undefined ? undefined : `${sections} 个章节`;
}
