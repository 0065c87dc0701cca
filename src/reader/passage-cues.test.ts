/*
 * Checks how a passage on a page is matched to the sentences of its section, and how a page of
 * text and a page of its translation lead to each other. The first table works on a tiny section
 * with a repeated sentence; the second test cuts a long translated block into real pages and goes
 * there and back.
 */
import { paginateReaderBlocks } from "./pages/pagination";
import { counterpartPage, cuesOfPassage, cuesOfTranslation, isSourcePage } from "./passage-cues";

const lines = ["Log", "Fog again.", "We waited.", "Sun!", "Fog again.", "We slept."];
/**
 * The index tells the two "Fog again." apart, which their text cannot.
 */
const cues = lines.map((text, index) => ({ text, index }));
const section = "Log\n\nFog again. We waited.\n\nSun!\n\nFog again. We slept.";

test.each([
  ["Fog again. We waited.", 0, [1, 2]],
  ["Fog  again.\nWe slept.", 0, [4, 5]],
  // A paragraph that was cut for the page.
  ["again. We", 0.1, [1, 2]],
  ["Fog again.", 0.9, [4]],
  ["Not in the text", 0, []],
  [" ", 0, []],
])("%j at %d holds the sentences %j", (passage, share, expected) => {
  // Without white space the section has 42 characters and "Fogagain." stands at 3 and 25. A share
  // of 0.9 expects it near 37.8, so the later one, cue 4, is nearer.
  expect(cuesOfPassage(cues, section, passage, share).map(({ index }) => index)).toEqual(expected);
});

test("each page leads to its translation and back, and a held translation to its sentences", () => {
  const translated = Array.from({ length: 80 }, (_, index) => ({
    text: `Sentence number ${index} goes on for a while.`,
    translation: `第${index}个句子还要继续一会儿。`,
  }));
  const contentText = translated.map(({ text }) => text).join(" ");
  const translationText = translated.map(({ translation }) => translation).join("");
  const block = {
    id: "a",
    sectionId: "a",
    sectionIndex: 0,
    title: null,
    cues: translated,
    contentHtml: `<p>${contentText}</p>`,
    contentText,
    translationText,
  };
  const pages = paginateReaderBlocks([block], { lineCapacity: 20, capacity: 200, lineHeight: 31 });
  const count = pages.filter(isSourcePage).length;
  // More than three pages must begin with the translation, or the way back would hardly be tried.
  expect(pages.length).toBeGreaterThan(count + 3);
  for (let index = 0; index < count; index++) {
    const there = counterpartPage(pages, index, block);
    // isSourcePage looks at the first fragment alone, so the last page it counts may also hold the
    // beginning of the translation.
    expect(there).toBeGreaterThanOrEqual(count - 1);
    // A page of the translation may begin a little earlier than the one that led there.
    expect(index - counterpartPage(pages, there, block)).toBeLessThanOrEqual(2);
  }
  // A translation that holds none of the known sentences leads to where the learner was.
  expect(counterpartPage(pages, pages.length - 1, { ...block, cues: [] }, 1)).toBe(1);
  const held = pages.at(-1)?.fragments.at(-1);
  // The throw also narrows the type, since cuesOfTranslation takes translation fragments only.
  if (held?.kind !== "translation") throw new Error("The last page is no translation");
  expect(cuesOfTranslation(block, held).at(-1)).toBe(translated.at(-1));
});
