import { z } from "zod";

/** Marks entries, senses and corpora that were made by AI. */
export const aiDictionaryProvenanceSchema = z.object({
  source: z.literal("ai"),
  provider: z.string(),
  modelId: z.string(),
  generatedAt: z.string(),
});
export type AiDictionaryProvenance = z.infer<typeof aiDictionaryProvenanceSchema>;

/** One meaning that a dictionary gives a word. */
export const dictionarySenseSchema = z.object({
  id: z.string(),
  pos: z.string(),
  english: z.string(),
  translation: z.string().nullable(),
  provenance: aiDictionaryProvenanceSchema.optional(),
});

/** Tells a dictionary model how to label parts of speech, so that they find their short forms. */
export const dictionaryPartOfSpeechGuidance =
  "Write parts of speech as full English labels: noun, verb, adjective, adverb, preposition, exclamation, noun phrase, verb phrase, phrasal verb or idiom. Use phrase only when nothing more specific fits.";
