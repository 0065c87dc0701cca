import { learningLanguages } from "../../src/model/learning-languages";
import { newClientSettings } from "../records/client-settings";
import type { LearnerContext } from "../trpc";

/** Read without making a record: the app's own first request names the language that it begins with. */
export const settingsSoFar = ({ world, user }: Pick<LearnerContext, "world" | "user">) =>
  (world.clientSettings[user.id] ?? newClientSettings()).settings;

/** The learner's own language, for texts that a request names no language for. */
export const ownLanguage = (context: Pick<LearnerContext, "world" | "user">) =>
  settingsSoFar(context).nativeSubtitleLanguage;

const mainLanguage = (tag: string) => tag.trim().slice(0, 2).toLowerCase();

/** A new account reads explanations in the language of its interface, as its requests name it. */
export function newSettingsIn(acceptLanguage: string | null) {
  const record = newClientSettings();
  const wanted = (acceptLanguage ?? "").split(",").map(mainLanguage);
  const known = wanted.flatMap(
    (tag) => learningLanguages.find((code) => mainLanguage(code) === tag) ?? [],
  )[0];
  if (known) record.settings.nativeSubtitleLanguage = known;
  return record;
}
