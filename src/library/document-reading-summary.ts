import { fillCopy } from "@/i18n/fill-copy";
import { asNumber, asRecord } from "@/model/record-fields";
import { readSummary, sectionsSummary } from "@/server/data/content-records";

/** How far a document was read, else how long it is, as Chinese copy. Takes a document of any list reply. */
export function documentReadingSummary(document: unknown) {
  const { type, progress, wordCount, sectionCount } = asRecord(document);
  const percent = asNumber(progress, "percent");
  if (percent !== undefined) return readSummary(percent);
  const words = asNumber(wordCount);
  if (type !== "book" && words) return fillCopy("{count} 词", { count: words });
  const sections = asNumber(sectionCount);
  return sections === undefined ? undefined : sectionsSummary(sections);
}
