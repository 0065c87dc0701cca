import { asList, asNumber, asRecord, asString, type LooseRecord } from "@/model/record-fields";

export type EpisodeHighlights = {
  summary: string;
  translatedSummary: string | null;
  highlights: {
    /** Seconds from the start. */
    time: number;
    title: string;
    description: string;
    translatedTitle: string | null;
    translatedDescription: string | null;
  }[];
};

const trimmed = (value: unknown) => asString(value)?.trim() ?? null;

/** The summary of an episode and its moments, with their texts in the wanted language where there are any. */
export function mapMobileEpisodeHighlights(
  value: unknown,
  language: string | undefined,
): EpisodeHighlights | null {
  const record = asRecord(value);
  const summary = trimmed(record.summary);
  if (!summary) return null;

  /** Texts come in all languages at once, or in the one that the record names. */
  const translated = (source: LooseRecord, plural: string, singular: string) => {
    if (!language) return null;
    const single = record.translationLanguage === language ? trimmed(source[singular]) : null;
    return trimmed(asRecord(source[plural])[language]) ?? single;
  };
  return {
    summary,
    translatedSummary: translated(record, "translatedSummaries", "translatedSummary"),
    highlights: asList(record.highlights)
      .map(asRecord)
      .flatMap((highlight) => {
        const time = asNumber(highlight.time);
        const title = asString(highlight.title);
        const description = asString(highlight.description);
        if (time === undefined || !title || !description) return [];
        return {
          time,
          title,
          description,
          translatedTitle: translated(highlight, "translatedTitles", "translatedTitle"),
          translatedDescription: translated(highlight, "translatedDescriptions", "translatedDescription"),
        };
      }),
  };
}
