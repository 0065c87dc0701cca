/*
 * Checks how loosely shaped note records become review labels, notebook rows and detail records.
 * Dates are counted from one fixed local morning, so the labels don't depend on when the tests
 * run. The `word` helper builds the vocabulary cases, and the calls that must throw guard the rule
 * that a mastery is not made up.
 */
import { fillCopy, oneOf } from "@/i18n/fill-copy";
import { mapNoteItem, mapSentenceDetail, mapVocabularyDetail, reviewDateLabel } from "./note-records";

/**
 * Months count from zero: this is 7 March 2026, 10:00 local time.
 */
const now = new Date(2026, 2, 7, 10).getTime();
const inHours = (hours: number) => new Date(now + hours * 3_600_000).toISOString();

test("a review due after midnight in ten minutes isn't tomorrow's", () => {
  // 23:55 plus ten minutes is 00:05 on the next date. One calendar day lies between, but less than
  // an hour, and the hour decides.
  const late = new Date(2026, 2, 7, 23, 55);
  expect(reviewDateLabel(new Date(late.getTime() + 600_000), late.getTime())).toBe("马上复习");
});

// From 10:00, 15 hours lead to 01:00 and 25 hours to 11:00 of the next day, so both read as
// tomorrow. A review due exactly now counts as due.
test.each([
  [undefined, "待安排"],
  ["soon", "待安排"],
  [inHours(0), oneOf("待复习")],
  [inHours(1 / 6), "今天稍后复习"],
  [inHours(15), "明天复习"],
  [inHours(25), "明天复习"],
  [new Date(inHours(48)), fillCopy("{days} 天后复习", { days: 2 })],
])("a review due %s reads %s", (date, label) => {
  expect(reviewDateLabel(date, now)).toBe(label);
});

test("a notebook row falls back field by field, but never to another mastery", () => {
  // The doubled backslash puts a backslash and an "n" into the text, not a line break. The row
  // still has to come out as one line.
  const definition = "n. a {{ landing }} place\\nn. a pillar";
  expect(mapNoteItem({ word: "pier", definition }, "vocabulary")).toEqual({
    id: "pier",
    itemType: "vocabulary",
    title: "pier",
    detail: "n. a landing place；n. a pillar",
    detailMissing: false,
    status: "新加入",
  });
  expect(mapNoteItem({ sentenceId: "s1", learningStatus: "mastered" }, "sentence")).toEqual({
    id: "s1",
    itemType: "sentence",
    title: "Sentence",
    detail: "句子笔记",
    detailMissing: true,
    status: "已掌握",
  });
  expect(() => mapNoteItem({ word: "pier", learningStatus: "forgotten" }, "vocabulary")).toThrow();
});

/**
 * `note` is spread after the defaults and can replace them. The form is the plural "piers", so
 * that an entry for "pier" is a different form.
 */
const word = (note: object, dictionaryEntry?: object) =>
  mapVocabularyDetail({ word: "piers", learningStatus: "new", ...note, dictionaryEntry }, now);

test("a word's answer comes from the dictionary first, and nothing is said twice", () => {
  const entry = { translation: "码头", definition: "a {{ landing }} place" };
  expect(word({ translation: "码头" }, entry)).toMatchObject({
    answer: "码头",
    contextMeaning: null,
    dictionaryDefinition: "a landing place",
    dictionaryDefinitionMissing: false,
  });
  // This translation differs from the answer "码头", so it is kept beside it, with real line breaks.
  expect(word({ translation: "n. 码头\\nn. 桥墩" }, entry).contextMeaning).toBe("n. 码头\nn. 桥墩");
  expect(word({ translation: "防波堤", sourceSentence: "Two {{piers}}." })).toMatchObject({
    prompt: "Two piers.",
    answer: "防波堤",
    contextMeaning: null,
    dictionaryDefinitionMissing: true,
  });
  // Marks around a blank hold no text, so the definition counts as missing.
  expect(word({ definition: "{{ }}" }).answer).toBe("暂无释义");
});

// Case and outer blanks don't matter in the comparison, but an entry that doesn't name its word
// lends no sound.
test("the entry's sound belongs to the entry's own form", () => {
  expect(word({}, { word: "pier", audio: "/pier.mp3" }).audioUrl).toBeNull();
  expect(word({}, { word: " Piers ", audio: "/piers.mp3" }).audioUrl).toBe("/piers.mp3");
  expect(word({}, { audio: "/unknown.mp3" }).audioUrl).toBeNull();
});

test("tags are split, and the source is the most exact title", () => {
  expect(word({ documentId: "d" }, { tag: "cet4 cet6,gre|cet4 / B2" })).toMatchObject({
    vocabularyTags: ["cet4", "cet6", "gre", "B2"],
    source: "Brimvex",
    detail: "Brimvex · 新加入",
  });
  // The document's title comes before the general source title.
  expect(word({ documentTitle: "Harbour", sourceTitle: "Site" }).source).toBe("Harbour");
});

test("a sentence shows the grammar that is known", () => {
  const sentence = {
    text: "It floats.",
    learningStatus: "learning",
    patternVoice: "active",
    clauseType: " ",
  };
  expect(mapSentenceDetail({ ...sentence, complexityScore: 3, episodeStartTime: 0 }, now)).toMatchObject({
    id: "It floats.",
    prompt: "It floats.",
    answer: "暂无译文",
    grammar: [
      { label: "语态", value: "active" },
      { label: "复杂度", value: "3" },
    ],
    episodeStartTime: 0,
    nextReviewLabel: "待安排",
  });
  // Without a mastery the detail throws, while a row would read "新加入".
  expect(() => mapSentenceDetail({ text: "It floats." }, now)).toThrow();
});
