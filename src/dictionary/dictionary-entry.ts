/*
 * Describes the dictionary replies and derives their types from the same schemas. Optional parts
 * that are malformed fall back to an empty value, so one bad field doesn't cost the whole look-up.
 * Identifiers have no fallback: without them the object around them is invalid.
 */
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { pronunciationFields } from "@/model/pronunciation";
import { aiDictionaryProvenanceSchema } from "@/server/data/ai-provenance";

/**
 * Accepts null and a missing value; a wrong type, such as a number, becomes undefined.
 */
const text = z.string().nullish().catch(undefined);
const provenance = aiDictionaryProvenanceSchema.optional().catch(undefined);

const corpusSenseSchema = z.object({
  id: z.string(),
  pos: z.string().catch(""),
  translation: text,
  /** The language of the translation. */
  displayLanguage: text,
  english: z.string().catch(""),
  provenance,
  examples: listOf(z.object({ id: z.string(), english: z.string() })).catch([]),
});
export type CorpusSense = z.infer<typeof corpusSenseSchema>;

const corpusSchema = z.object({
  senses: listOf(corpusSenseSchema).catch([]),
  /** The dictionary that the senses come from. */
  selectedSource: z.object({ name: text, edition: text }).nullish().catch(undefined),
  provenance,
});
export type DictionaryCorpus = z.infer<typeof corpusSchema>;

/**
 * Loose, so keys that aren't listed here are kept in the parsed entry.
 */
const dictionaryEntrySchema = z.looseObject({
  id: z.string(),
  word: z.string(),
  /** In the language that was asked for. */
  translation: text,
  /** In English. */
  definition: text,
  ...pronunciationFields,
  provenance,
  corpus: corpusSchema.nullish().catch(undefined),
});
export type DictionaryEntry = z.infer<typeof dictionaryEntrySchema>;

/**
 * An entry without a valid id or word becomes null, and so does a missing one; readers have just
 * one empty case to handle.
 */
const entry = dictionaryEntrySchema.nullish().catch(null).default(null);

export const dictionaryLookupResultSchema = z.object({
  exact: entry,
  /** The entry of the word's base form. */
  lemma: z.object({ entry }).nullish().catch(null).default(null),
  /** Present when it was asked for. */
  generationStatus: z.string().optional().catch(undefined),
});
export type DictionaryLookupResult = z.infer<typeof dictionaryLookupResultSchema>;

/**
 * Stricter than the look-up itself: a reply without a status string fails to parse, as the caller
 * couldn't tell what to do next.
 */
export const generationReplySchema = z.object({
  status: z.string(),
  lookup: dictionaryLookupResultSchema.nullish(),
});
export type GenerationReply = z.infer<typeof generationReplySchema>;
