import { z } from "zod";
import { listOf } from "@/model/list-of";

/** What entries can be, in the order in which they are listed. */
export const dictionaryEntryTypes = [
  { value: "word", label: "单词" },
  { value: "phrase", label: "短语" },
  { value: "ordinary", label: "普通短语" },
  { value: "phrasal_verb", label: "短语动词" },
  { value: "idiom", label: "习语" },
] as const;
export type DictionaryEntryType = (typeof dictionaryEntryTypes)[number]["value"];

const text = z.string().nullish().catch(undefined);

const indexEntrySchema = z.object({
  word: z.string(),
  kind: text,
  /** What kinds of phrase it is. */
  phraseTags: listOf(z.string()).catch([]),
});
export type DictionaryIndexEntry = z.infer<typeof indexEntrySchema>;

/** One page of the dictionary's words and phrases. */
export const dictionaryIndexSchema = z.object({
  /** Absent while there is no index. */
  releaseId: text,
  entries: listOf(indexEntrySchema).catch([]),
  /** The dictionaries that can be browsed alone. */
  sources: listOf(z.object({ key: z.string(), name: z.string() })).catch([]),
  /** The cursor of the next page. */
  next: text,
});

/** The names of an entry's types; for a phrase those of its kinds are more telling. */
export function entryTypeLabels({ kind, phraseTags }: DictionaryIndexEntry) {
  const types = phraseTags.length > 0 ? phraseTags : [kind];
  return dictionaryEntryTypes.filter(({ value }) => types.includes(value)).map(({ label }) => label);
}

/** As the dictionary takes it: without blanks around it, and single ones within. */
export const tidyQuery = (text: string) => text.trim().replace(/\s+/g, " ");
