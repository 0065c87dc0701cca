import { newClientSettings } from "../records/client-settings";
import { recordsOf } from "../records/per-user";
import type { LearnerContext } from "../trpc";

/** The learner's own language, for texts that a request names no language for. */
export const ownLanguage = ({ world, user }: Pick<LearnerContext, "world" | "user">) =>
  recordsOf(world.clientSettings, user.id, newClientSettings).settings.nativeSubtitleLanguage;
