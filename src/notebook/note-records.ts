/*
 * Turns loosely shaped note records into what the notebook shows: a short row for lists and a full
 * record for the page of one note. Input arrives as `unknown` and is read field by field, so a
 * missing field gives way to the next best one and at last to fixed copy or null. Mastery is the
 * exception: a strange value throws, and the detail mappers refuse a missing one too. Both detail
 * mappers start from `sharedDetail` and add what is particular to words or sentences.
 */
import { fillCopy, oneOf } from "@/i18n/fill-copy";
import { type LearningStatus, learningStatusLabels, learningStatusSchema } from "@/model/learning-status";
import type { NotebookItemType } from "@/model/notebook-filters";
import { sameWord } from "@/model/phrase-key";
import { asDate, asNumber, asRecord, asString, type LooseRecord } from "@/model/record-fields";
import { joinDefinition, storedText, unmarkedText } from "@/model/stored-text";

/** A strange status throws: shown as another one it would be saved as that. */
const masteryLabel = (status: unknown) =>
  learningStatusLabels[learningStatusSchema.parse(asString(status) ?? "new")];

/** One row of the notebook. */
export type MobileNoteItem = {
  /**
   * Falls back to the word or the sentence id, and then to a fixed name, so rows without any of
   * these share one id.
   */
  id: string;
  itemType: NotebookItemType;
  title: string;
  detail: string;
  /** The detail is copy that names the kind of note. */
  detailMissing: boolean;
  status: string;
};

/**
 * Maps one list entry. The caller says which kind it is, as the record itself isn't asked.
 */
export function mapNoteItem(value: unknown, itemType: NotebookItemType): MobileNoteItem {
  const note = asRecord(value);
  // Read before the kinds part, so a strange mastery throws for words and sentences alike.
  const status = masteryLabel(note.learningStatus);
  const translation = unmarkedText(note.translation);
  const sourceTitle = asString(note.sourceTitle);
  if (itemType === "vocabulary") {
    const word = asString(note.word);
    // The meaning comes first; the source title stands in only where there is neither translation
    // nor definition.
    const detail = translation ?? unmarkedText(note.definition) ?? sourceTitle;
    return {
      id: asString(note.id) ?? word ?? "vocabulary",
      itemType,
      title: word ?? "Vocabulary",
      // In one line, of which a row shows the beginning.
      detail: detail ? joinDefinition(detail, "；") : "词汇笔记",
      detailMissing: detail === undefined,
      status,
    };
  }
  // A sentence has no definition to fall back on, so its source or episode is named instead.
  const detail = translation ?? sourceTitle ?? asString(note.episodeName);
  return {
    id: asString(note.id) ?? asString(note.sentenceId) ?? "sentence",
    itemType,
    title: asString(note.text) ?? "Sentence",
    detail: detail ?? "句子笔记",
    detailMissing: detail === undefined,
    status,
  };
}

/**
 * Everything the page of one note shows. Most fields that a record may lack hold null, so the page
 * needn't know the raw field names.
 */
export type MobileNoteDetail = {
  id: string;
  itemType: NotebookItemType;
  title: string;
  /** A word's example sentence, or a sentence's explanation; the title where there is none. */
  prompt: string;
  answer: string;
  /** The answer is copy that says so. */
  answerMissing: boolean;
  learningStatus: LearningStatus;
  status: string;
  /** Title of the material; "Brimvex" where it is unknown. */
  source: string;
  detail: string;
  /**
   * Worked out once, against the `now` of the mapping. It doesn't change with the clock until the
   * note is mapped again.
   */
  nextReviewLabel: string;
  /** The learner's own. */
  notes: string | null;
  language: string | null;
  audioUrl: string | null;
  documentId: string | null;
  documentSectionId: string | null;
  episodeId: string | null;
  /** Seconds. */
  episodeStartTime: number | null;
  cefrLevel: string | null;
  partOfSpeech: string | null;
  phonetic: string | null;
  /**
   * Empty for words; for sentences, one row for each known field.
   */
  grammar: { label: string; value: string }[];
  /** Only words have these four. */
  contextMeaning?: string | null;
  dictionaryDefinition?: string | null;
  /**
   * True when the entry has neither translation nor definition. A null `dictionaryDefinition`
   * alone doesn't mean that: the definition may already be the answer.
   */
  dictionaryDefinitionMissing?: boolean;
  vocabularyTags?: string[];
  /** Only sentences have these two. */
  pronunciation?: string | null;
  updatedAt?: Date | string;
};

function noteSource(note: LooseRecord) {
  const { episodeName, documentSectionTitle, documentTitle, sourceTitle } = note;
  // From the narrowest place to the widest: an episode's name wins over a section, a section over
  // its document.
  const titles = [episodeName, documentSectionTitle, documentTitle, sourceTitle];
  return titles.map(asString).find(Boolean) ?? "Brimvex";
}

/** What words and sentences have in common. */
function sharedDetail(note: LooseRecord, title: string, now: number) {
  // Unlike `masteryLabel`, this has no default: a record without a mastery throws here instead of
  // passing as new.
  const learningStatus = learningStatusSchema.parse(note.learningStatus);
  const source = noteSource(note);
  const status = masteryLabel(learningStatus);
  return {
    id: asString(note.id) ?? title,
    title,
    learningStatus,
    status,
    source,
    detail: `${source} · ${status}`,
    nextReviewLabel: reviewDateLabel(note.nextReviewAt, now),
    notes: asString(note.notes) ?? null,
    language: asString(note.language) ?? null,
    documentId: asString(note.documentId) ?? null,
    documentSectionId: asString(note.documentSectionId) ?? null,
    episodeId: asString(note.episodeId) ?? null,
    episodeStartTime: asNumber(note.episodeStartTime) ?? null,
  };
}

/**
 * Maps a word together with its dictionary entry, which may be absent. `now` is a parameter so
 * that tests can fix the clock.
 */
export function mapVocabularyDetail(value: unknown, now = Date.now()): MobileNoteDetail {
  const note = asRecord(value);
  const entry = asRecord(note.dictionaryEntry);
  const word = asString(note.word);
  const title = word ?? "Vocabulary";
  const entryTranslation = unmarkedText(entry.translation);
  const entryDefinition = unmarkedText(entry.definition);
  const translation = unmarkedText(note.translation);
  // The dictionary goes before the learner's record, and a translation before a definition in
  // either.
  const known = entryTranslation ?? entryDefinition ?? translation ?? unmarkedText(note.definition);
  const answer = known ?? "暂无释义";
  // Keeps a text from being shown twice. With the translation "码头" in both the entry and the note,
  // the answer is "码头" and `contextMeaning` becomes null; "防波堤" in the note would stay beside it.
  const besideAnswer = (text: string | undefined) => (text && text !== answer ? text : null);
  return {
    ...sharedDetail(note, title, now),
    itemType: "vocabulary",
    prompt: unmarkedText(note.sourceSentence) ?? title,
    answer,
    answerMissing: known === undefined,
    contextMeaning: besideAnswer(translation),
    dictionaryDefinition: besideAnswer(entryDefinition),
    dictionaryDefinitionMissing: !entryTranslation && !entryDefinition,
    vocabularyTags: [...new Set((asString(entry.tag) ?? "").split(/[\s,;/|]+/).filter(Boolean))],
    audioUrl: asString(note.audioUrl) ?? entryAudio(entry, word) ?? null,
    cefrLevel: asString(entry.cefrLevel) ?? null,
    partOfSpeech: asString(entry.pos) ?? asString(note.pos) ?? null,
    phonetic: asString(entry.phonetic) ?? null,
    grammar: [],
  };
}

/** The entry may be that of the base form, which sounds different. */
function entryAudio(entry: LooseRecord, word: string | undefined) {
  return word && sameWord(asString(entry.word) ?? "", word) ? asString(entry.audio) : undefined;
}

/**
 * Label and record field of each grammar row, in the order in which the rows appear. `as const`
 * keeps the field names as literals.
 */
const grammarRows = [
  ["基本句型", "patternStructure"],
  ["句子功能", "sentenceFunction"],
  ["句子结构", "patternType"],
  ["语态", "patternVoice"],
  ["时态", "sentenceTense"],
  ["从句类型", "clauseType"],
  ["复杂度", "complexityScore"],
] as const;

/**
 * Maps a sentence. The text serves as title, as prompt where there is no explanation, and as id
 * where the record has none.
 */
export function mapSentenceDetail(value: unknown, now = Date.now()): MobileNoteDetail {
  const note = asRecord(value);
  const title = asString(note.text) ?? "Sentence";
  const translation = storedText(note.translation);
  return {
    ...sharedDetail(note, title, now),
    itemType: "sentence",
    prompt: asString(note.explanation) ?? title,
    answer: translation ?? "暂无译文",
    answerMissing: translation === undefined,
    audioUrl: asString(note.audioUrl) ?? null,
    cefrLevel: null,
    partOfSpeech: null,
    phonetic: null,
    grammar: grammarRows.flatMap(([label, field]) => {
      const text = asString(note[field]) ?? asNumber(note, field)?.toString();
      return text ? { label, value: text } : [];
    }),
    pronunciation: asString(note.pronunciation) ?? null,
    updatedAt: asDate(note.updatedAt),
  };
}

const hour = 3_600_000;
/**
 * The length of an ordinary day. A day on which the clocks change lasts 23 or 25 hours.
 */
const day = 24 * hour;

/**
 * Tells in words when a review is due. The order of the checks matters: unknown, due, later today,
 * within the hour, then by days.
 */
export function reviewDateLabel(value: unknown, now = Date.now()) {
  const date = asDate(value);
  const time = date ? new Date(date).getTime() : Number.NaN;
  // Covers a missing date and one that can't be read.
  if (Number.isNaN(time)) return "待安排";
  if (time <= now) return oneOf("待复习");
  // By the calendar: what is due in 25 hours is due tomorrow. Rounded, because clocks change twice a year.
  const days = Math.round((new Date(time).setHours(0, 0, 0, 0) - new Date(now).setHours(0, 0, 0, 0)) / day);
  // Asked before the hour limit, so at noon a review in ten minutes still reads "今天稍后复习". "马上复习"
  // is left for times just past midnight.
  if (days === 0) return "今天稍后复习";
  // At five to midnight, ten minutes are not yet tomorrow.
  if (time - now < hour) return "马上复习";
  // `days` is at least 1 here, because past times and today have already returned.
  return days === 1 ? "明天复习" : fillCopy("{days} 天后复习", { days });
}
