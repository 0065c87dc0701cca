/*
 * Turns the sound fields of a dictionary entry into rows of accent, label and clip, and defines
 * the learner's preference for them. Both row builders start from one row per accent and fall back
 * to the entry's fields without an accent. The dictionary view does so when no labelled accent has
 * a clip, the study card only when neither accent has anything to show or play.
 */
import { z } from "zod";

export type DictionaryAccent = "uk" | "us";

/**
 * A value of another type becomes undefined instead of failing the whole record.
 */
const text = z.string().nullish().catch(undefined);

/** What every record of a dictionary entry says of its sound. */
export const pronunciationFields = {
  phonetic: text,
  phoneticUk: text,
  phoneticUs: text,
  audio: text,
  audioUk: text,
  audioUs: text,
};
export type PronunciationSource = { [Field in keyof typeof pronunciationFields]?: string | null };

export type PronunciationRow = { accent: DictionaryAccent | null; label: string | null; audio?: string };

/**
 * Automatic playback with "both" passes only with a named accent; a single displayed accent
 * already settles which one plays.
 */
export const studyPronunciationSchema = z
  .object({
    display: z.enum(["both", "uk", "us"]),
    autoPlay: z.boolean(),
    autoPlayAccent: z.enum(["uk", "us"]).nullable(),
  })
  .refine(({ display, autoPlay, autoPlayAccent }) => !autoPlay || display !== "both" || autoPlayAccent, {
    path: ["autoPlayAccent"],
    message: "Choose an accent for automatic playback",
  });
export type StudyPronunciation = z.infer<typeof studyPronunciationSchema>;

export const defaultStudyPronunciation: StudyPronunciation = {
  display: "both",
  autoPlay: false,
  autoPlayAccent: null,
};

/** Dictionaries write phonetics with and without slashes; screens show exactly one pair. */
export function formatPhonetic(text: string | null | undefined) {
  const bare = text
    ?.trim()
    .replace(/^\/+|\/+$/g, "")
    .trim();
  return bare ? `/${bare}/` : null;
}

function accentRow(source: PronunciationSource, accent: DictionaryAccent): PronunciationRow {
  const phonetic = formatPhonetic(accent === "uk" ? source.phoneticUk : source.phoneticUs);
  // The fallback replaces null but keeps a blank clip, which is why the checks on these rows trim
  // it.
  return {
    accent,
    label: phonetic && `${accent === "uk" ? "英" : "美"} ${phonetic}`,
    audio: (accent === "uk" ? source.audioUk : source.audioUs) ?? undefined,
  };
}

const saysSomething = ({ label, audio }: PronunciationRow) => Boolean(label || audio?.trim());

/** The rows of a view without a preference: both accents, and a neutral row when no accent can be heard. */
export function dictionaryPronunciations(source: PronunciationSource): PronunciationRow[] {
  // An accent with a clip but no phonetics drops out here, whereas a study card keeps it.
  const accents = [accentRow(source, "uk"), accentRow(source, "us")].filter(({ label }) => label);
  if (accents.some(({ audio }) => audio?.trim())) return accents;
  const label = accents.length === 0 ? formatPhonetic(source.phonetic) : null;
  return [{ accent: null, label, audio: source.audio ?? undefined }, ...accents];
}

export function studyAutoPlayAccent({ display, autoPlay, autoPlayAccent }: StudyPronunciation) {
  if (!autoPlay) return null;
  return display === "both" ? autoPlayAccent : display;
}

/** The rows of a study card, as the learner chose them. */
export function studyPronunciations(
  source: PronunciationSource,
  preference: StudyPronunciation,
): PronunciationRow[] {
  const accents = [accentRow(source, "uk"), accentRow(source, "us")].filter(saysSomething);
  // An entry with British data alone gives an empty list for "us", not the neutral row.
  if (accents.length > 0)
    return accents.filter(({ accent }) => preference.display === "both" || preference.display === accent);

  // Null for "both" without automatic playback: the row then stays neutral and keeps its clip.
  const accent = preference.display === "both" ? studyAutoPlayAccent(preference) : preference.display;
  const neutral = {
    accent,
    label: formatPhonetic(source.phonetic),
    audio: (accent ? undefined : source.audio) ?? undefined,
  };
  return saysSomething(neutral) ? [neutral] : [];
}
