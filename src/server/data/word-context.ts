import { z } from "zod";
import { pronunciationFields } from "@/model/pronunciation";
import { aiDictionaryProvenanceSchema, dictionarySenseSchema } from "./ai-provenance";

const text = z.string().nullish();

const dictionaryEntrySchema = z.object({
  id: z.string(),
  translation: text,
  definition: text,
  ...pronunciationFields,
  tag: text,
  cefrLevel: text,
  provenance: aiDictionaryProvenanceSchema.optional(),
  generatedSenses: z.array(dictionarySenseSchema).optional(),
});

const wordReplySchema = z.object({
  results: z.array(
    z.object({
      contextDictionaryId: z.string(),
      translation: z.string(),
      partOfSpeech: text,
      dictionaryEntry: dictionaryEntrySchema.nullish(),
    }),
  ),
  dictionaryEntry: dictionaryEntrySchema.nullish(),
  creditOperationId: text,
});

/** What a word or phrase means in one sentence, with the dictionary entry that belongs to it. */
export type MobileWordContext = ReturnType<typeof parseMobileWordContext>;

export function parseMobileWordContext(reply: unknown) {
  const { results, dictionaryEntry, creditOperationId } = wordReplySchema.parse(reply);
  const result = results[0];
  const entry = result?.dictionaryEntry ?? dictionaryEntry;
  const tags = entry?.tag?.split(/[\s,;]+/).filter(Boolean) ?? [];
  return {
    /** The stored meaning, from which a note is made. */
    id: result?.contextDictionaryId ?? null,
    dictionaryEntryId: entry?.id ?? null,
    translation: result?.translation ?? "",
    definition: entry?.translation ?? entry?.definition ?? null,
    ...(entry?.provenance && { provenance: entry.provenance, generatedSenses: entry.generatedSenses }),
    phonetic: entry?.phonetic ?? null,
    phoneticUk: entry?.phoneticUk ?? null,
    phoneticUs: entry?.phoneticUs ?? null,
    audio: entry?.audio,
    audioUk: entry?.audioUk,
    audioUs: entry?.audioUs,
    partOfSpeech: result?.partOfSpeech ?? null,
    tags: entry?.cefrLevel ? [entry.cefrLevel, ...tags] : tags,
    creditOperationId: creditOperationId ?? null,
  };
}

const phraseReplySchema = z.object({ result: z.unknown().optional(), creditOperationId: text });

/** A phrase has at most one result; from here on it is read like a word. */
export function parseMobilePhraseContext(reply: unknown) {
  const { result, creditOperationId } = phraseReplySchema.parse(reply);
  return parseMobileWordContext({ results: result ? [result] : [], creditOperationId });
}

const aiErrorSchema = z.object({ data: z.object({ creditOperationId: text, appErrorCode: text }) });

/** A failed AI call may have cost something: its operation says how much. */
export const mobileAiErrorReceipt = (error: unknown) => ({
  operationId: aiErrorSchema.safeParse(error).data?.data.creditOperationId ?? null,
});
