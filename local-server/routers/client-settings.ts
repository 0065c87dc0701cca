/*
 * Reads and changes the settings that a learner's clients share. Both procedures get the record
 * through `settingsOf`, which begins one on first use, and answer through `reply`, which leaves
 * out newer fields unless they were asked for. Each accepted patch raises the revision by one.
 */
import { z } from "zod";
import { mergeSyncedClientSettingsPatch } from "../../src/preferences/client-settings-merge";
import { syncedClientSettingsPatchSchema } from "../../src/preferences/client-settings-schema";
import type { ClientSettings } from "../records/client-settings";
import { recordsOf } from "../records/per-user";
import { newSettingsIn } from "../rules/own-language";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

/**
 * A flag is either true or left out; false is refused.
 */
const includeFlags = {
  includeTranslationFollowsUi: z.literal(true).optional(),
  includeDictionaryTagVisibility: z.literal(true).optional(),
};
type IncludeFlags = { includeTranslationFollowsUi?: true; includeDictionaryTagVisibility?: true };

/**
 * The language header counts only when the record is begun. Later requests get the stored record,
 * whatever their header says.
 */
const settingsOf = ({ world, user, headers }: LearnerContext & { headers: Headers }) =>
  recordsOf(world.clientSettings, user.id, () => newSettingsIn(headers.get("accept-language")));

/** Clients check the record strictly, so a field that came later goes only to those that ask for it. */
function reply({ settings, revision }: ClientSettings, include: IncludeFlags = {}) {
  // Taken out first, so that neither field can slip into the reply through `known`.
  const { translationFollowsUi, dictionaryTagVisibility, ...known } = settings;
  return {
    settings: {
      ...known,
      ...(include.includeTranslationFollowsUi && { translationFollowsUi }),
      ...(include.includeDictionaryTagVisibility && { dictionaryTagVisibility }),
    },
    revision,
    supportsTranslationFollowsUi: include.includeTranslationFollowsUi ?? false,
    supportsDictionaryTagVisibility: include.includeDictionaryTagVisibility ?? false,
  };
}

export const clientSettingsRouter = router({
  get: protectedProcedure
    .input(z.strictObject(includeFlags).optional())
    .query(({ ctx, input }) => reply(settingsOf(ctx), input)),

  patch: protectedProcedure
    .input(z.strictObject({ patch: syncedClientSettingsPatchSchema, ...includeFlags }))
    .mutation(({ ctx, input: { patch, ...include } }) => {
      // This is the stored object itself, so assigning to its fields is what saves the change.
      const record = settingsOf(ctx);
      try {
        record.settings = mergeSyncedClientSettingsPatch(record.settings, patch);
      } catch (error) {
        // A patch that makes the settings invalid is the caller's mistake and gets the first issue
        // as its message. Either way the throw comes before the revision is raised.
        if (error instanceof z.ZodError)
          throw refusal("BAD_REQUEST", error.issues[0]?.message ?? "Invalid settings");
        throw error;
      }
      record.revision += 1;
      return reply(record, include);
    }),
});
