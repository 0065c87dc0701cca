/*
 * Pins down the pure rules behind the look-up card: where it stands, when the dictionary is asked,
 * which answer wins and how a saved word is recognised. The fixtures pass through the real
 * parsers, so the rules see data in the shape they get in use.
 */
import { parseMobileWordContext } from "@/server/data/word-context";
import { dictionaryLookupResultSchema } from "./dictionary-entry";
import { combineAnswers, hasActiveDictionary, placeLookupCard, savedStatus } from "./word-lookup-rules";

// In the second row 700 + 310 is not below 800 - 24, so the card goes above: 700 - 290 = 410,
// which leaves 800 - 410 - 16 = 374 of height. In the last row the insets move the right limit to
// 844 - 48 - 16 = 780, so left is 780 - 320 = 460.
test.each([
  ["below the tap", { width: 360, height: 800 }, { x: 180, y: 100 }, { left: 20, top: 120, width: 320 }],
  [
    "above a tap near the bottom",
    { width: 360, height: 800 },
    { x: 10, y: 700 },
    { left: 16, top: 410, maxHeight: 374 },
  ],
  ["in a low window", { width: 800, height: 300 }, { x: 790, y: 100 }, { left: 464, top: 16 }],
  ["in the middle without a tap", { width: 1000, height: 800 }, {}, { left: 340, top: 420 }],
  ["in a narrow window", { width: 280, height: 800 }, { x: 100, y: 100 }, { left: 16, width: 248 }],
  [
    "clear of a phone's camera and buttons",
    { width: 844, height: 390 },
    { x: 800, y: 200 },
    { left: 460, top: 40, maxHeight: 310 },
    { top: 24, right: 48, bottom: 24, left: 0 },
  ],
])("the card stands %s", (_, window, tap, place, insets = { top: 0, right: 0, bottom: 0, left: 0 }) => {
  expect(placeLookupCard(window, tap, insets)).toMatchObject(place);
});

test.each([
  ["ferry", { episodeId: "e" }, "en", true],
  ["ferry", { documentId: "d" }, "EN_us", true],
  ["ferry", { documentId: "d" }, "English", true],
  ["ferry", {}, "en", false],
  ["ferry", { episodeId: "e" }, "enm", false],
  ["one two three four five six seven eight nine ten", { episodeId: "e" }, "en", false],
])("whether the dictionary is asked for %j of %j in %j: %s", (word, source, language, asked) => {
  expect(hasActiveDictionary(word, source, language)).toBe(asked);
});

const provenance = { source: "ai", provider: "p", modelId: "m", generatedAt: "2026" };
/**
 * A null id gives an empty result list, which stands for a server that has no meaning stored but
 * may still know a dictionary entry.
 */
const context = (id: string | null, dictionaryEntry?: object) =>
  parseMobileWordContext({
    results: id ? [{ contextDictionaryId: id, translation: "渡轮" }] : [],
    dictionaryEntry,
  });
const sense = { id: "s", pos: "noun", english: "a boat", translation: null };
/**
 * The null sense is dropped and the missing examples become an empty list in parsing; the first
 * expectation below relies on both.
 */
const { exact: entry } = dictionaryLookupResultSchema.parse({
  exact: { id: "active", word: "ferry", definition: "a boat", provenance, corpus: { senses: [sense, null] } },
});

test("what was stored goes before what was generated, and both before the dictionary", () => {
  const read = context(null, { id: "read", definition: "read" });
  const generated = context("written");
  // The read has no id, so the generated context is shown. It carries no entry of its own, so
  // entry id and definition fall back to the read, and provenance and senses to the dictionary.
  expect(combineAnswers({ read, generated, entry })).toMatchObject({
    shown: { id: "written" },
    dictionaryEntryId: "read",
    definition: "read",
    provenance: { modelId: "m" },
    aiSenses: [{ id: "s" }],
    corpus: { senses: [{ id: "s", examples: [] }] },
  });
  expect(combineAnswers({ read: context("stored"), generated, entry: null })).toMatchObject({
    shown: { id: "stored" },
    dictionaryEntryId: undefined,
    aiSenses: undefined,
  });
  // With nothing generated, the read is still what is shown, although its id is null.
  expect(combineAnswers({ read: context(null), generated: undefined, entry })).toMatchObject({
    shown: { id: null },
    dictionaryEntryId: "active",
    definition: "a boat",
  });
});

test("a saved word is known in any case, spacing and form of its apostrophe", () => {
  const saved = ["calls it a day", "o'clock", "don’t"].map((word) => ({
    word,
    learningStatus: "learning" as const,
  }));
  // Each spelling differs from its saved form, and the apostrophes are swapped in both directions.
  for (const word of [" Calls  it a DAY ", "o’clock", "Don't"])
    expect(savedStatus(word, saved)).toBe("learning");
  // Whole phrases are compared, so a single word of a saved phrase does not count as saved.
  expect(savedStatus("day", saved)).toBeUndefined();
});
