/*
 * Lets a learner choose a wordbook, browse its words beside their own progress, and set the
 * preferences for learning. Book words and saved notes are kept apart and meet through wordKey, so
 * both sides of a comparison must use that key. The chosen book is stored per user id in the
 * world, and null means that none is chosen. Preferences are changed in place on the record that
 * preferencesOf gives, and the same record is the answer.
 */
import { z } from "zod";
import { learningPreferencesUpdateSchema } from "../../src/model/learning-preferences-records";
import { defaultRecommendedCefrLevels } from "../../src/model/learning-profile";
import { learningStatusSchema } from "../../src/model/learning-status";
import { wordbookKeySchema, wordbooks } from "../../src/model/wordbooks";
import { entryId, wordKey } from "../dictionary/dictionary";
import type { DictionaryWord } from "../dictionary/dictionary-file";
import type { LearningPreferences } from "../records/learning-preferences";
import { entryReply } from "../rules/dictionary-entries";
import { preferencesOf } from "../rules/own-preferences";
import { paged, pageInput } from "../rules/paging";
import { nextDay } from "../rules/time-zones";
import {
  listWordbooks,
  notesByWord,
  setWordStatus,
  sortedWords,
  wordbookSorts,
  wordbookWords,
} from "../rules/wordbook-words";
import { protectedProcedure, router } from "../trpc";

/** The day that has begun ends by the old zone, so that nobody gains or loses one by travelling. */
function timeZoneChange(preferences: LearningPreferences, timeZone: string, now: number) {
  // Going back to the zone in force also cancels a change that was still waiting.
  if (timeZone === preferences.reviewTimeZone) return { timeZoneTransition: null };
  // The change takes effect when the next day begins in the old zone, and the reset follows when
  // the next day after that moment begins in the new one. From UTC to Tokyo on Monday at 10:00
  // UTC, with days that begin at midnight, it takes effect on Tuesday at 00:00 UTC and resets on
  // Tuesday at 15:00 UTC, which is midnight in Tokyo.
  const today = nextDay(preferences.reviewTimeZone, now);
  const reset = nextDay(timeZone, today.startsAt);
  const text = (time: number) => new Date(time).toISOString();
  return {
    timeZoneTransition: {
      timeZone,
      effectiveAt: text(today.startsAt),
      resetAt: text(reset.startsAt),
      periodKey: today.date,
    },
  };
}

const wordbook = z.object({ wordbookKey: wordbookKeySchema });

export const wordbooksRouter = router({
  list: protectedProcedure.query(({ ctx }) => ({ list: listWordbooks(ctx) })),

  selection: protectedProcedure.query(({ ctx }) => {
    const wordbookKey = ctx.world.wordbookChoices[ctx.user.id] ?? null;
    // A stored key that is not among the books is still returned, but with wordbook null.
    const label = wordbooks.find(({ key }) => key === wordbookKey)?.label;
    return { wordbookKey, wordbook: label ? { label } : null };
  }),

  updateSelection: protectedProcedure
    .input(z.object({ wordbookKey: wordbookKeySchema.nullable() }))
    .mutation(({ ctx, input: { wordbookKey } }) => {
      // The words are not needed here. If the book cannot be read, the call throws before the
      // choice is stored, and the earlier one stays. Null skips this and clears the choice.
      if (wordbookKey) wordbookWords(wordbookKey);
      ctx.world.wordbookChoices[ctx.user.id] = wordbookKey;
    }),

  entries: protectedProcedure
    .input(
      pageInput.extend({
        wordbookKey: wordbookKeySchema,
        sort: z.enum(wordbookSorts).default("frequency"),
        learningStatuses: z.array(learningStatusSchema).optional(),
        targetLanguage: z.string().default("zh-Hans"),
      }),
    )
    .query(({ ctx, input: { wordbookKey, sort, learningStatuses, targetLanguage, ...page } }) => {
      const notes = notesByWord(ctx);
      // A word without a note counts as "new", so a filter for "new" also finds words that were
      // never saved. No filter, or an empty one, lets every word through.
      const statusOf = ({ word }: DictionaryWord) => notes.get(wordKey(word))?.learningStatus ?? "new";
      const words = sortedWords(wordbookWords(wordbookKey), sort).filter(
        (word) => !learningStatuses?.length || learningStatuses.includes(statusOf(word)),
      );
      // Paging follows the filter, so the counts are those of the matching words.
      const { list, ...rest } = paged(words, page);
      return {
        ...rest,
        list: list.map((word) => {
          const { id, translation, definition, pos, phoneticUs, cefrLevel, tag } = entryReply(
            ctx,
            word,
            targetLanguage,
          );
          return {
            id,
            word: word.word,
            translation,
            definition,
            pos,
            phonetic: phoneticUs,
            cefrLevel,
            tag,
            vocabularyId: notes.get(wordKey(word.word))?.id ?? null,
            learningStatus: statusOf(word),
          };
        }),
      };
    }),

  updateProgress: protectedProcedure
    .input(wordbook.extend({ entryId: z.string(), learningStatus: learningStatusSchema }))
    .mutation(({ ctx, input }) => void setWordStatus(ctx, input.entryId, input.learningStatus)),

  /** The words of the chosen book, as texts mark them. */
  highlightIndex: protectedProcedure.query(({ ctx }) => {
    // Without a chosen book the answer is a null key and an empty list, not an error.
    const wordbookKey = ctx.world.wordbookChoices[ctx.user.id] ?? null;
    const words = wordbookKey ? wordbookWords(wordbookKey) : [];
    return {
      wordbookKey,
      words: words.map((word) => ({ normalizedWord: wordKey(word.word), entryId: entryId(word) })),
    };
  }),

  markEntriesMastered: protectedProcedure
    .input(wordbook.extend({ entryIds: z.array(z.string()).min(1).max(500) }))
    .mutation(({ ctx, input: { entryIds } }) => {
      // The filter does the work as well as the counting: setWordStatus runs for each id, and a
      // falsy result counts as skipped. Of 5 ids with 3 set, updatedCount is 3 and skippedCount 2.
      const updated = entryIds.filter((id) => setWordStatus(ctx, id, "mastered"));
      return { updatedCount: updated.length, skippedCount: entryIds.length - updated.length };
    }),

  learningPreferences: protectedProcedure.query(({ ctx }) => preferencesOf(ctx)),

  deferOnboarding: protectedProcedure.mutation(({ ctx }) => {
    const preferences = preferencesOf(ctx);
    // A completed onboarding cannot fall back to deferred.
    if (preferences.onboardingStatus !== "completed") preferences.onboardingStatus = "deferred";
    return preferences;
  }),

  updateLearningPreferences: protectedProcedure
    .input(learningPreferencesUpdateSchema)
    .mutation(({ ctx, input: { recommendedCefrLevels, reviewTimeZone, ...changes } }) => {
      const preferences = preferencesOf(ctx);
      // Levels and time zone were taken out of changes above because they follow rules of their
      // own below.
      Object.assign(preferences, changes);
      // Compared with undefined so that a zero would count as an answer too.
      if (changes.dailyLearningMinutes !== undefined) preferences.dailyLearningMinutesAnswered = true;
      // Left out, the levels stay as they are; a list, even an empty one, makes them the learner's
      // own; null gives them back to the defaults, which the next step fills in.
      if (recommendedCefrLevels !== undefined) {
        preferences.recommendedCefrLevelsCustomized = recommendedCefrLevels !== null;
        preferences.recommendedCefrLevels = recommendedCefrLevels ?? [];
      }
      // Must come after the changes are assigned, so that a new currentCefrLevel already decides
      // the defaults.
      if (!preferences.recommendedCefrLevelsCustomized)
        preferences.recommendedCefrLevels = defaultRecommendedCefrLevels(preferences.currentCefrLevel);
      // Only timeZoneTransition is written; reviewTimeZone keeps its old value here.
      if (reviewTimeZone) Object.assign(preferences, timeZoneChange(preferences, reviewTimeZone, ctx.now()));
      return preferences;
    }),
});
