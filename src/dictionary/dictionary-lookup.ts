/*
 * Asks the server's dictionary for an entry and parses the reply, so one of the wrong shape
 * throws. For a signed-in learner and a query that the AI dictionary takes, the result goes on to
 * completeDictionaryLookup together with two callbacks, one to request generation and one to look
 * again. One abort signal runs through all these requests.
 */
import { trpcClient } from "@/server/transport/procedure-client";
import { completeDictionaryLookup } from "./dictionary-completion";
import {
  type DictionaryLookupResult,
  dictionaryLookupResultSchema,
  generationReplySchema,
} from "./dictionary-entry";
import { isAiDictionaryQuery } from "./dictionary-text";

export type DictionaryLookupRequest = { query: string; targetLanguage: string };

/** The dictionary's answer for a word or short phrase. For a signed-in learner a missing entry is generated. */
export async function lookupActiveDictionary(
  request: DictionaryLookupRequest,
  signedIn: boolean,
  signal?: AbortSignal,
): Promise<DictionaryLookupResult> {
  const lookUp = async (includeGenerationStatus?: true) => {
    const input = includeGenerationStatus ? { ...request, includeGenerationStatus } : request;
    return dictionaryLookupResultSchema.parse(await trpcClient.dictionary.lookup.query(input, { signal }));
  };
  const generate = async () =>
    generationReplySchema.parse(await trpcClient.dictionary.generateMissing.mutate(request, { signal }));

  const found = await lookUp();
  // Everyone else gets the first answer as it is, even one without an entry.
  if (!signedIn || !isAiDictionaryQuery(request.query)) return found;
  return completeDictionaryLookup(found, generate, () => lookUp(true), signal);
}
