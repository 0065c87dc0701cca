/*
 * Maps untyped wordbook replies to records with every field present. The settings join three
 * replies: the selected key is read first, then each row of the catalogue is compared with it.
 * Missing texts and totals get a fallback, but a negative daily count or an unknown learning
 * status throws, and the caller gets no record at all.
 */
import { type ContentTag, normalizeContentInterestTags } from "@/model/content-tags";
import { type LearningStatus, learningStatusSchema } from "@/model/learning-status";
import { asNumber, asRecord, asString, asTexts, listFrom } from "@/model/record-fields";
import { storedText } from "@/model/stored-text";
import {
  type NewWordBatchSize,
  normalizeNewWordBatchOptions,
  readDailyNewCards,
  statusCountForLevels,
  wordbookProgressPercent,
} from "@/model/wordbook-progress";

export type MobileWordbookOption = {
  key: string;
  label: string;
  description: string;
  total: number;
  statusCounts: Record<LearningStatus, number>;
  /** Words that are being learnt or mastered. */
  learned: number;
  mastered: number;
  /** A whole percentage of the book's words. */
  progress: number;
  selected: boolean;
};

export type MobileWordbookSettings = {
  /** New cards a day. */
  batchSize: number;
  batchSizeOptions: NewWordBatchSize[];
  interestTags: ContentTag[];
  /**
   * Null when the selection names no wordbook. No option is selected then, since an option's key
   * is always a string.
   */
  selectedWordbookKey: string | null;
  wordbooks: MobileWordbookOption[];
};

export function mapWordbookSettings(
  catalogue: unknown,
  selection: unknown,
  preferences: unknown,
): MobileWordbookSettings {
  const { options, interestTags } = asRecord(preferences);
  const selectedWordbookKey = asString(asRecord(selection).wordbookKey) ?? null;
  return {
    batchSize: readDailyNewCards(preferences),
    batchSizeOptions: normalizeNewWordBatchOptions(options),
    interestTags: normalizeContentInterestTags(asTexts(interestTags)),
    selectedWordbookKey,
    wordbooks: listFrom(catalogue).map((row) => mapWordbookOption(row, selectedWordbookKey)),
  };
}

function mapWordbookOption(value: unknown, selectedKey: string | null): MobileWordbookOption {
  const row = asRecord(value);
  // The label stands in for a missing key, so the selection is then compared with the label.
  const key = asString(row.key) ?? asString(row.label) ?? "wordbook";
  const total = asNumber(row.total) ?? 0;
  // Adds up the totals of the statuses named. With 2 words in "learning" and 1 in "mastered",
  // asking for both gives 3.
  const count = (...statuses: LearningStatus[]) => statusCountForLevels(row.statusCounts, statuses);
  const mastered = count("mastered");
  // `progress` is worked out from the raw counts and the total: 3 learned words of 7 give 43, and
  // a book with a total of 0 gives 0.
  return {
    key,
    label: asString(row.label) ?? key,
    description: asString(row.description) ?? "移动端词书",
    total,
    statusCounts: { new: count("new"), learning: count("learning"), mastered },
    learned: count("learning", "mastered"),
    mastered,
    progress: wordbookProgressPercent({ statusCounts: row.statusCounts, total }),
    selected: key === selectedKey,
  };
}

/**
 * Null marks what a row may lack. The other fields are filled in, so a reader need not check them.
 */
export type MobileWordbookEntry = {
  id: string;
  word: string;
  phonetic: string | null;
  partOfSpeech: string | null;
  cefrLevel: string | null;
  tag: string | null;
  definition: string;
  translation: string | null;
  /** The learner's note of this word. */
  vocabularyId: string | null;
  learningStatus: LearningStatus;
};

export function mapWordbookEntry(value: unknown): MobileWordbookEntry {
  const row = asRecord(value);
  const word = asString(row.word);
  // Turns stored "\n" marks into real line breaks and blank text into null, so that the fallback
  // for the definition also replaces a blank one.
  const text = (stored: unknown) => storedText(stored) ?? null;
  // The id falls back to the word, then to a fixed text. A missing or null status reads as "new",
  // since a word not yet met has none; a status outside the schema throws.
  return {
    id: asString(row.id) ?? word ?? "wordbook-entry",
    word: word ?? "word",
    phonetic: asString(row.phonetic) ?? null,
    partOfSpeech: asString(row.pos) ?? null,
    cefrLevel: asString(row.cefrLevel) ?? null,
    tag: asString(row.tag) ?? null,
    definition: text(row.definition) ?? "暂无英文释义",
    translation: text(row.translation),
    vocabularyId: asString(row.vocabularyId) ?? null,
    learningStatus: learningStatusSchema.parse(row.learningStatus ?? "new"),
  };
}
