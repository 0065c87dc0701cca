import { trpcClient } from "../transport/procedure-client";
import { type MobileWordContext, parseMobilePhraseContext, parseMobileWordContext } from "./word-context";

type ContextRequest = {
  language: string;
  targetLanguage: string;
  sentence: string;
  episodeId?: string;
  episodeName?: string;
  /** Seconds. */
  episodeStartTime?: number;
  episodeEndTime?: number;
};
export type WordContextRequest = ContextRequest & { targetWord: string };
export type PhraseContextRequest = ContextRequest & {
  phrase: string;
  phraseStart: number;
  phraseEnd: number;
};
/** The learner's consent to a charge, where a caller has one to send. */
type Generated<Request> = Request & { credit?: { requestId: string } };

/** The server has looked for a meaning, and the learner has paid for that, but there is none. */
export class NoMeaningFound extends Error {}

function withMeaning(context: MobileWordContext) {
  if (context.id === null) throw new NoMeaningFound("未生成语境释义，请重试。");
  return context;
}

export const readMobileWordContext = async (request: WordContextRequest, signal?: AbortSignal) =>
  parseMobileWordContext(await trpcClient.skills.wordContext.query(request, { signal }));

export const generateMobileWordContext = async (
  request: Generated<WordContextRequest>,
  signal?: AbortSignal,
) => withMeaning(parseMobileWordContext(await trpcClient.skills.translateWord.mutate(request, { signal })));

export const readMobilePhraseContext = async (request: PhraseContextRequest, signal?: AbortSignal) =>
  // Reading costs nothing, whatever the reply carries.
  ({
    ...parseMobilePhraseContext(await trpcClient.skills.phraseContext.query(request, { signal })),
    creditOperationId: null,
  });

export const generateMobilePhraseContext = async (
  request: Generated<PhraseContextRequest>,
  signal?: AbortSignal,
) =>
  withMeaning(parseMobilePhraseContext(await trpcClient.skills.translatePhrase.mutate(request, { signal })));
