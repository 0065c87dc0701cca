/*
 * Turns a tool's output into rows of title, detail and something to open. `zavToolRows` parses the
 * output, looks up the row maker of that tool and hands it a function that translates Chinese
 * texts. Makers work on parsed output, so they rely on the schemas for its shape and do not check
 * it again. A call that has not ended, an output that does not fit and a tool without a maker all
 * give an empty list.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { localizeMobileCopy } from "@/i18n/localizer";
import { joinDefinition, unmarkedText } from "@/model/stored-text";
import { withoutMarks } from "../conversation/message-text";
import type { ZavLinkPosition } from "../markdown/zav-links";
import { toolName, type ZavToolPart } from "../records/messages";
import type { ZavSourcePassage } from "../records/tool-sources";
import { knownTool, readToolOutput, type ZavToolName, type ZavToolOutput } from "./tool-outputs";

/** One result of a call, in the learner's language. It opens the first of note, conversation and link that it has. */
export type ZavToolRow = {
  title: string;
  detail?: string;
  note?: { id: string; type: "vocabulary" | "sentence" };
  sessionId?: string;
  href?: string;
  /** Where to open the link's material, like the position. */
  passage?: ZavSourcePassage;
  position?: ZavLinkPosition;
};

type Copy = (chinese: string) => string;

/**
 * Drops empty strings, null and undefined, so no separator is left dangling: a host, an empty
 * summary and a date give "news.example.com · 2026-03-02". With nothing left the result is an
 * empty string.
 */
const joined = (...pieces: (string | null | undefined)[]) => pieces.filter(Boolean).join(" · ");

/**
 * Puts the lines of a definition into one, so that "run" reads "v. 跑；n. 跑步".
 */
const inOneLine = (definition: string | null | undefined) => joinDefinition(definition ?? "", "；");

const passageRow = (passage: ZavSourcePassage): ZavToolRow => ({
  title: passage.sectionTitle || passage.material.title,
  detail: passage.text,
  href: passage.material.href,
  passage,
});

const savedLabels = {
  saved: "已保存",
  alreadySaved: "已在笔记本",
  notFound: "未找到释义",
  sourceInvalid: "保存失败",
};

/**
 * Without an id this returns the missing id itself. Spreading that adds no field, so the row of a
 * word that was not saved has no note to open.
 */
const savedNote = (id: string | undefined, type: "vocabulary" | "sentence") => id && { note: { id, type } };

/**
 * Ties each maker's argument to the output of its own tool. The keys are optional, as a tool may
 * have no rows.
 */
type RowMakers = { [Name in ZavToolName]?: (output: ZavToolOutput<Name>, copy: Copy) => ZavToolRow[] };

const rowMakers: RowMakers = {
  // `new URL` throws on text that is not an absolute address, so `url` must have been checked
  // before it gets here. The date is cut to its first ten characters, which keeps the day as
  // written without converting the time zone.
  searchWeb: ({ results }) =>
    results.map(({ title, url, summary, date }) => ({
      title: title || url,
      detail: joined(new URL(url).hostname, summary, date?.slice(0, 10)),
      href: url,
    })),

  fetchWeb: ({ title, url, truncated }, copy) => [
    {
      title: title || url,
      detail: truncated ? copy("已读取部分网页内容") : copy("已读取网页内容"),
      href: url,
    },
  ],

  lookupDictionary: ({ exact, lemma }) => {
    // A Map keeps a key at its first place but takes the later value. For "run" with the lemma
    // "run" one row is left, filled from the lemma; for "ran" both stay, the exact word first.
    const entries = [exact, lemma?.entry].flatMap((entry) => entry ?? []);
    // Where both are of the same word, the lemma says more.
    return [...new Map(entries.map((entry) => [entry.word, entry])).values()].map((entry) => ({
      title: entry.word,
      detail: joined(entry.phonetic, entry.pos, inOneLine(entry.translation), inOneLine(entry.definition)),
    }));
  },

  saveVocabulary: ({ items }, copy) =>
    items.map(({ word, status, vocabularyId }) => ({
      title: word,
      detail: copy(savedLabels[status]),
      ...savedNote(vocabularyId, "vocabulary"),
    })),

  saveSentence: ({ items }, copy) =>
    items.map(({ text, status, userSentenceId }) => ({
      title: text,
      detail: copy(savedLabels[status]),
      ...savedNote(userSentenceId, "sentence"),
    })),

  searchMaterials: ({ items }) =>
    items.map(({ material, level, author, description }) => ({
      title: material.title,
      detail: joined(level, author, description),
      href: material.href,
    })),

  readSourceExcerpt: ({ passages }) => passages.map(passageRow),
  searchSourceText: ({ items }) => items.map(({ passage }) => passageRow(passage)),

  // A note gives its own row and then one for each source that is available and has a link. A
  // source without a title borrows the text of the note.
  searchLearningRecords: ({ items }) =>
    items.flatMap(({ id, kind, text, translation, sources }): ZavToolRow[] => [
      { title: text, detail: unmarkedText(translation), note: { id, type: kind } },
      ...sources.flatMap(({ title, available, href }) =>
        available && href ? { title: title ?? text, href } : [],
      ),
    ]),

  // Listening time is rounded down to whole minutes, so 119 seconds count as 1.
  getLearningOverview: ({ period, current, href }, copy) => {
    const values = {
      added: period.added.total,
      due: current.due.total,
      minutes: Math.floor(period.listeningSeconds / 60),
      words: period.readingWords,
    };
    // The figures are filled in before translation, so `copy` receives the finished Chinese
    // sentence and not the template.
    const figures = fillCopy("新增 {added} · 待复习 {due} · 听力 {minutes} 分钟 · 阅读 {words} 词", values);
    return [{ title: copy("学习统计"), detail: copy(figures), href }];
  },

  // Compares with null so that a progress of 0 still shows as "0%".
  getLearningProgress: ({ items }) =>
    items.map(({ material, percent, position }) => ({
      title: material.title,
      detail: percent === null ? undefined : `${percent}%`,
      href: material.href,
      position,
    })),

  getReviewQueue: ({ items }) =>
    items.map(({ id, itemType, text, translation }) => ({
      title: text,
      detail: unmarkedText(translation),
      note: { id, type: itemType },
    })),

  submitReviewResult: ({ id, itemType, text }, copy) => [
    { title: text, detail: copy("复习已保存"), note: { id, type: itemType } },
  ],

  searchPastConversations: ({ items }) =>
    items.map(({ sessionId, title, excerpt }) => ({ title, detail: withoutMarks(excerpt), sessionId })),
};

/** What a tool of the assistant's own has found or done. `copy` picks the text to show, without it the English one. */
export function zavToolRows(
  part: ZavToolPart,
  copy = (_chinese: string, english: string) => english,
): ZavToolRow[] {
  const name = toolName(part);
  const output = readToolOutput(part);
  if (!output || !knownTool(name)) return [];
  // TypeScript cannot link the maker found by `name` to the type of `output`, hence the cast. It
  // holds because `readToolOutput` picked the schema by the same name.
  const makeRows = rowMakers[name] as ((output: ZavToolOutput, copy: Copy) => ZavToolRow[]) | undefined;
  // Makers supply just the Chinese text. The English one is looked up here, and the caller's
  // `copy` chooses between the two.
  return makeRows?.(output, (chinese) => copy(chinese, localizeMobileCopy(chinese, "en-US"))) ?? [];
}
