/*
 * Describes the web search, the page fetch and the dictionary lookup. Each web address, whether
 * asked for or returned, passes through the same check, so a single bad address in a result fails
 * the parse of that whole result.
 */
import { z } from "zod";
import { aiDictionaryProvenanceSchema, dictionarySenseSchema } from "@/server/data/ai-provenance";

// Tools that look things up outside of the learner's materials: on the web and in the dictionary.

const longestAddress = 8192;

function isWebAddress(address: string) {
  // The length is tested first, so an overlong string is never parsed, and `canParse` keeps the
  // constructor below from throwing.
  if (address.length > longestAddress || !URL.canParse(address)) return false;
  const { protocol, hostname, username, password } = new URL(address);
  return /^https?:$/.test(protocol) && hostname !== "" && !username && !password;
}

export const zavWebUrl = z.string().refine(isWebAddress, "Expected an HTTP(S) URL without credentials");

/**
 * Spreading counts code points, not UTF-16 units: an emoji such as 😀 counts as 1, though its
 * `length` is 2.
 */
export const zavSearchWebInput = z.strictObject({
  query: z
    .string()
    .trim()
    .min(1)
    .refine((query) => [...query].length <= 128, "Query exceeds 128 Unicode characters"),
  count: z.int().min(1).max(10).default(5),
});

export const zavFetchWebInput = z.strictObject({ url: zavWebUrl });

export const zavSearchWebOutput = z.object({
  results: z.array(
    z.object({ title: z.string(), url: zavWebUrl, summary: z.string(), date: z.string().nullable() }),
  ),
});

export const zavFetchWebOutput = z.object({
  url: zavWebUrl,
  title: z.string(),
  content: z.string(),
  truncated: z.boolean(),
});

/**
 * Accepts null as well as a missing field.
 */
const text = z.string().nullish();

const dictionaryEntry = z.object({
  word: z.string(),
  phonetic: text,
  definition: text,
  translation: text,
  pos: text,
  cefrLevel: text,
  tag: text,
  provenance: aiDictionaryProvenanceSchema.optional(),
  corpus: z.object({ senses: z.array(dictionarySenseSchema) }).optional(),
});

export const dictionaryOutput = z.object({
  query: z.string(),
  exact: dictionaryEntry.nullable(),
  /** The word that a form such as "ran" belongs to. */
  lemma: z.object({ lemma: z.string(), entry: dictionaryEntry.nullable() }).nullable(),
});
