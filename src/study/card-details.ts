/*
 * Describes the details of a study card as zod schemas, from which the types are inferred. Fields
 * that a card can do without fall back to undefined, false or an empty list when they cannot be
 * read, so one bad value does not cost the rest. Fields without a fallback, such as id or word,
 * make their own object invalid.
 */
import { z } from "zod";
import { listOf } from "@/model/list-of";
import { documentPlaceSchema } from "@/notebook/note-source-places";

/**
 * Null stays null and a value of another type becomes undefined, so readers must expect both.
 */
const text = z.string().nullish().catch(undefined);
const seconds = z.number().nullish().catch(undefined);

/**
 * One kind that is not a string empties the whole list of kinds, but the word itself is kept.
 */
const relatedWordSchema = z.object({
  word: z.string(),
  /** What form of the base it is. */
  kinds: z.array(z.string()).catch([]),
  /** The learner's note for it. */
  saved: z.object({ learningStatus: z.string() }).nullish().catch(undefined),
  entry: z
    .object({ id: z.string(), translation: text, definition: text, audio: text })
    .nullish()
    .catch(undefined),
});
export type RelatedWordForm = z.infer<typeof relatedWordSchema>;

const contextSourceSchema = documentPlaceSchema.extend({
  id: z.string(),
  title: text,
  episodeId: text,
  startTime: seconds,
  endTime: seconds,
});
export type ContextSource = z.infer<typeof contextSourceSchema>;

const contextSchema = z.object({
  id: z.string(),
  sentence: z.string(),
  translation: text,
  partOfSpeech: text,
  sources: listOf(contextSourceSchema).catch([]),
});
export type WordContext = z.infer<typeof contextSchema>;

const groupSchema = z.object({
  base: z.string(),
  /** The base form is a guess. */
  ambiguous: z.boolean().catch(false),
  forms: listOf(relatedWordSchema).catch([]),
});
export type WordFormGroup = z.infer<typeof groupSchema>;

const rootSchema = z.object({
  entry: z.string(),
  meaning: z.string(),
  origin: text,
  examples: listOf(relatedWordSchema).catch([]),
});
export type WordRoot = z.infer<typeof rootSchema>;

export const cardDetailsSchema = z.object({
  contexts: listOf(contextSchema).catch([]),
  groups: listOf(groupSchema).catch([]),
  roots: listOf(rootSchema).catch([]),
  nextPage: z.number().nullish().catch(undefined),
});

export type CardDetailsInput = {
  word: string;
  language: string;
  vocabularyId?: string;
  sourceSentence?: string;
};
