/*
 * Checks that word and phrase replies end in the same shape, and that the receipt of a failed call
 * can be read whatever its error carries.
 */
import { mobileAiErrorReceipt, parseMobilePhraseContext, parseMobileWordContext } from "./word-context";

const entry = {
  id: "entry",
  translation: "",
  definition: "a fruit",
  phoneticUk: "ˈæpl",
  tag: "toefl, ielts;gre",
  cefrLevel: "B2",
  generatedSenses: [],
};

test("a word without a meaning in the sentence still shows its entry", () => {
  const context = parseMobileWordContext({ results: [], dictionaryEntry: entry });
  // The entry's empty translation becomes the definition, not "a fruit", because `??` passes over
  // null and undefined only. The level leads the tags, which are split at commas, semicolons and
  // spaces.
  expect(context).toMatchObject({
    id: null,
    dictionaryEntryId: "entry",
    translation: "",
    definition: "",
    phoneticUk: "ˈæpl",
    tags: ["B2", "toefl", "ielts", "gre"],
  });
  // Senses are handed on only together with a provenance, which this entry lacks.
  expect(context).not.toHaveProperty("generatedSenses");
});

test("a phrase is read like a word, with or without a result", () => {
  const result = { contextDictionaryId: "meaning", translation: "起飞", dictionaryEntry: entry };
  expect(parseMobilePhraseContext({ result, creditOperationId: "op" })).toMatchObject({
    id: "meaning",
    dictionaryEntryId: "entry",
    creditOperationId: "op",
  });
  expect(parseMobilePhraseContext({})).toMatchObject({ id: null, dictionaryEntryId: null });
});

test.each([
  [{ creditOperationId: "op" }, "op"],
  [{ creditOperationId: 7 }, null],
  [undefined, null],
])("the receipt of a failed call with %j names %j", (data, operationId) => {
  // An id of 7 or missing data fails the schema, which gives null and does not throw.
  expect(mobileAiErrorReceipt(Object.assign(new Error("refused"), { data }))).toEqual({ operationId });
});
