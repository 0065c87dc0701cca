import { type CefrLevel, cefrLevels } from "./cefr-levels";
import { chinaExamWordbookKeys } from "./wordbooks";

const internationalExams = ["toefl", "ielts", "gre"] as const;

export const dictionaryTagOptions = [...cefrLevels, ...internationalExams, ...chinaExamWordbookKeys] as const;
export type DictionaryTag = (typeof dictionaryTagOptions)[number];

/** The keys of the learner's choices: each tag, all levels together, and a key that other clients keep. */
export const dictionaryTagPreferenceKeys = [...dictionaryTagOptions, "cefr", "other"] as const;
export type DictionaryTagPreferenceKey = (typeof dictionaryTagPreferenceKeys)[number];

/** A tag without a choice follows the defaults: levels are shown, exams are not. */
export type DictionaryTagVisibility = Partial<Record<DictionaryTagPreferenceKey, boolean>>;

export type DictionaryTagGroup = {
  id: "cefr" | "internationalExams" | "chinaExams";
  tags: readonly DictionaryTag[];
};

const isCefrLevel = (tag: DictionaryTag): tag is CefrLevel => cefrLevels.some((level) => level === tag);
const isChinaExam = (tag: DictionaryTag) => chinaExamWordbookKeys.some((key) => key === tag);

/** The switches that a site offers. */
export function availableDictionaryTagGroups(chinaSite: boolean): DictionaryTagGroup[] {
  const groups: DictionaryTagGroup[] = [
    { id: "cefr", tags: cefrLevels },
    { id: "internationalExams", tags: internationalExams },
  ];
  if (chinaSite) groups.push({ id: "chinaExams", tags: chinaExamWordbookKeys });
  return groups;
}

/** The tag that a dictionary's own spelling means: "CET-4" is "cet4". */
function dictionaryTagOption(token: string) {
  const key = token.toLowerCase().replace(/^(cet|tem)-([468])$/, "$1$2");
  return dictionaryTagOptions.find((tag) => tag.toLowerCase() === key);
}

export function dictionaryTagVisible(
  tag: DictionaryTag,
  chinaSite: boolean,
  visibility?: DictionaryTagVisibility,
) {
  if (isChinaExam(tag) && !chinaSite) return false;
  const level = isCefrLevel(tag);
  return visibility?.[tag] ?? (level ? visibility?.cefr : undefined) ?? level;
}

export function visibleDictionaryCefrLevel(
  level: string | null | undefined,
  visibility?: DictionaryTagVisibility,
): CefrLevel | null {
  const tag = dictionaryTagOption(level?.trim() ?? "");
  return tag && isCefrLevel(tag) && dictionaryTagVisible(tag, false, visibility) ? tag : null;
}

/** The tags of an entry that this learner sees, written as the dictionary wrote them. */
export function parseDictionaryTags(
  tags: string | null | undefined,
  chinaSite: boolean,
  visibility?: DictionaryTagVisibility,
): string[] {
  const shown = (tags ?? "").split(/[\s,;|/]+/).filter((token) => {
    const tag = dictionaryTagOption(token);
    return tag && dictionaryTagVisible(tag, chinaSite, visibility);
  });
  return [...new Set(shown)];
}
