/*
 * Checks which procedure a lookup calls and with what input, and how saved words are read for
 * marking. The fake server keeps each call, so path and input are compared as they were sent.
 */
import { fakeServer } from "@/server/data/fake-server";
import { loadVocabularyHighlightIndex, lookupWord, type WordLookupInput } from "./word-lookup";

const tapped: WordLookupInput = {
  word: "turn out",
  sentence: "turn out the light",
  source: { episodeId: "e", episodeStartTime: 0, documentId: "d" },
  sourceLanguage: "en",
  translationLanguage: "ja",
};
/**
 * The source above also names a document, but the request carries only its episode fields.
 */
const context = {
  episodeId: "e",
  episodeStartTime: 0,
  language: "en",
  targetLanguage: "ja",
  sentence: "turn out the light",
};

// The phrase procedure needs both a space in the word and a known place; the second and third
// cases each lack one of them.
test.each<[string, Partial<WordLookupInput>, string, object]>([
  [
    "a phrase with its place",
    { start: 0, end: 8 },
    "skills.phraseContext",
    { phrase: "turn out", phraseStart: 0, phraseEnd: 8 },
  ],
  ["a phrase without one", {}, "skills.wordContext", { targetWord: "turn out" }],
  ["a single word", { word: "turn", start: 0, end: 4 }, "skills.wordContext", { targetWord: "turn" }],
])("%s is looked up in its sentence", async (_, selection, path, input) => {
  // This reply suits both procedures: the phrase schema ignores `results` and finds no result, so
  // either way the id is null.
  const calls = fakeServer({ [path]: () => ({ results: [] }) });
  await expect(lookupWord({ ...tapped, ...selection })).resolves.toMatchObject({ id: null });
  expect(calls).toEqual([{ path, input: { ...context, ...input } }]);
});

test("saved words are marked whatever their case, odd rows are left out", async () => {
  // "pier" has no status and null is no record. They drop out one by one, and "Ferry" survives
  // them.
  const rows = [{ word: "Ferry", learningStatus: "new" }, { word: "pier" }, null];
  fakeServer({ "vocabulary.highlightIndex": () => rows });
  expect(await loadVocabularyHighlightIndex()).toEqual([{ word: "ferry", learningStatus: "new" }]);
});
