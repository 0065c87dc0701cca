/*
 * Runs the visibility rules over whole tag strings and single levels. Each table row gives the
 * input, the site, the learner's choices and the tags expected to remain.
 */
import { dictionaryTagOptions, parseDictionaryTags, visibleDictionaryCefrLevel } from "./dictionary-tags";

/**
 * Holds each option, so a row using it shows everything that its settings let through.
 */
const all = dictionaryTagOptions.join(" ");
const levels = ["A1", "A2", "B1", "B2", "C1", "C2"];

test.each([
  ["levels alone by default", all, true, undefined, levels],
  ["one level of a hidden group", all, true, { cefr: false, B2: true }, ["B2"]],
  ["a Chinese exam on the China site", all, true, { cefr: false, cet4: true }, ["cet4"]],
  ["no Chinese exam elsewhere", all, false, { cefr: false, cet4: true, toefl: true }, ["toefl"]],
  ["tags as the dictionary writes them", "CET-4|cet4；CET-6", true, { cet4: true }, ["CET-4"]],
  ["each spelling once", "a1;A1/a1\u3000noun", true, undefined, ["a1", "A1"]],
  ["nothing in separators", " ,;| /", true, undefined, []],
])("shows %s", (_, tags, chinaSite, visibility, expected) => {
  expect(parseDictionaryTags(tags, chinaSite, visibility)).toEqual(expected);
});

test("an exam is no level, and a hidden level is not shown", () => {
  expect(visibleDictionaryCefrLevel(" b1 ")).toBe("B1");
  expect(visibleDictionaryCefrLevel("B1", { B1: false })).toBeNull();
  // Making the exam visible does not help: the function returns levels only.
  expect(visibleDictionaryCefrLevel("toefl", { toefl: true })).toBeNull();
});
