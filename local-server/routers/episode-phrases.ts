/*
 * Serves the phrases found in an episode and records what the learner decides about them. The
 * procedures start from phrasesOfEpisode, whose entries pair an occurrence in the subtitles with
 * its dictionary phrase. The query returns the occurrences alone; both mutations work the entries
 * out again and hand the chosen ones to savePhrase, so a client sends ids and a status but no
 * phrase text.
 */
import { z } from "zod";
import { type LearningStatus, learningStatusSchema } from "../../src/model/learning-status";
import { meaningInContext } from "../dictionary/context-meaning";
import { entryId } from "../dictionary/dictionary";
import { phrasesOfEpisode } from "../rules/episode-phrases";
import { findSavedWord, saveWord, setStatus } from "../rules/notes";
import { ownLanguage } from "../rules/own-language";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

const episode = z.object({ episodeId: z.string() });

type Found = NonNullable<ReturnType<typeof phrasesOfEpisode>>[number];

/** Saves the phrase as it stands in the line, so that the line is marked from then on. */
function savePhrase(context: LearnerContext, { occurrence, phrase }: Found, learningStatus: LearningStatus) {
  const { id, text, sentence, subtitleStartTime, subtitleEndTime } = occurrence;
  // Without a meaning for this sentence the note is still saved, with null as translation and part
  // of speech.
  const meaning = meaningInContext(text, sentence, ownLanguage(context));
  // The episode's id is the part of the occurrence id before the first colon, so "epi_1:7" would
  // be stored as "epi_1".
  const note = saveWord(context, {
    word: text.toLowerCase(),
    dictionaryEntryId: entryId(phrase),
    translation: meaning?.translation ?? null,
    partOfSpeech: meaning?.partOfSpeech ?? null,
    learningStatus,
    sentence,
    source: {
      episodeSource: {
        episodeId: id.split(":")[0] ?? "",
        episodeStartTime: subtitleStartTime,
        episodeEndTime: subtitleEndTime,
      },
    },
  });
  setStatus(note, learningStatus, context);
  return note;
}

export const episodePhrasesRouter = router({
  get: protectedProcedure.input(episode).query(({ ctx, input }) => {
    const found = phrasesOfEpisode(ctx, input.episodeId);
    // A missing result passes through as it is, while an empty list is truthy and still gives
    // "succeeded" with no phrases.
    return found && { status: "succeeded", phrases: found.map(({ occurrence }) => occurrence) };
  }),

  setCandidateMastery: protectedProcedure
    .input(episode.extend({ occurrenceId: z.string(), learningStatus: learningStatusSchema }))
    .mutation(({ ctx, input }) => {
      // The optional call lets an episode without a result and an unknown occurrence end in the
      // same refusal.
      const found = phrasesOfEpisode(ctx, input.episodeId)?.find(
        ({ occurrence }) => occurrence.id === input.occurrenceId,
      );
      if (!found) throw refusal("NOT_FOUND", "There is no such phrase in the episode");
      const { id, learningStatus } = savePhrase(ctx, found, input.learningStatus);
      return { id, learningStatus };
    }),

  markCandidatesMastered: protectedProcedure
    .input(episode.extend({ occurrenceIds: z.array(z.string()).min(1).max(500) }))
    .mutation(({ ctx, input }) => {
      // What the learner has saved meanwhile is no candidate any more.
      const candidates = (phrasesOfEpisode(ctx, input.episodeId) ?? []).filter(
        ({ occurrence }) =>
          input.occurrenceIds.includes(occurrence.id) && !findSavedWord(ctx, occurrence.text),
      );
      // The filter is done before the first save, so saving one phrase cannot change which others
      // count as candidates.
      for (const found of candidates) savePhrase(ctx, found, "mastered");
      // Five ids of which three are still candidates give 3 updated and 2 skipped. Ids that match
      // no occurrence count as skipped too.
      return {
        updatedCount: candidates.length,
        skippedCount: input.occurrenceIds.length - candidates.length,
      };
    }),
});
