/*
 * Follows a line of text from its split into parts to the phrases marked in it. `mark` runs the
 * whole chain for a subtitle line, with one map of saved phrases feeding both the highlight index
 * and the set of learned keys. `detected` builds a server record that fits the line unless a test
 * overrides a field. The plain matcher is also run alone, since it ranks overlapping phrases
 * differently.
 */
import {
  buildLearnedPhraseKeys,
  buildPhraseHighlightIndex,
  type DetectedPhrase,
  findPhraseHighlightMatches,
  findPhraseRenderMatches,
  splitTextIntoWords,
} from "./phrase-matching";

/**
 * The times equal those in `detected`; a detection further than 0.25 seconds off would not belong
 * to the line.
 */
const line = (text: string) => ({ text, startTime: 10, endTime: 12 });

const detected = (sentence: string, text: string, changes: Partial<DetectedPhrase> = {}): DetectedPhrase => {
  // Takes the first occurrence, so `text` must be in the sentence: a miss gives -1. `changes` is
  // spread last and can spoil one field while the others stay right.
  const start = sentence.indexOf(text);
  const end = start + text.length;
  return {
    id: `id of ${text}`,
    sentence,
    subtitleStartTime: 10,
    subtitleEndTime: 12,
    start,
    end,
    text,
    ...changes,
  };
};

function mark(sentence: string, saved: Record<string, string>, phrases: DetectedPhrase[] = []) {
  const statuses = new Map(Object.entries(saved));
  return findPhraseRenderMatches({
    detectedPhrases: phrases,
    parts: splitTextIntoWords(sentence),
    phraseIndex: buildPhraseHighlightIndex(statuses),
    subtitle: line(sentence),
    learnedPhraseKeys: buildLearnedPhraseKeys(statuses),
  });
}

// Word characters are ASCII, so "é" joins the colon in one punctuation run, and the curly
// apostrophe splits "don’t" in three where the straight one does not.
test.each([
  ["Look it up, please.", ["Look", " ", "it", " ", "up", ",", " ", "please", "."]],
  [
    "a well-known café: don't, don’t",
    ["a", " ", "well-known", " ", "caf", "é:", " ", "don't", ",", " ", "don", "’", "t"],
  ],
  ["", []],
])("splits %j as the server does", (text, parts) => expect(splitTextIntoWords(text)).toEqual(parts));

// Expected phrases are normalised keys: "don’t care" is saved with a curly apostrophe but comes
// back with a straight one.
test.each([
  ["case and white space do not matter", "In NEW  York now", { "new york": "new" }, ["new york"]],
  [
    "words between or punctuation part a phrase",
    "Look it up, or turn, off",
    { "look up": "new", "turn off": "new" },
    [],
  ],
  [
    "mastered phrases and single words are left alone",
    "well-known New York",
    { "New York": "mastered", "well-known": "new" },
    [],
  ],
  [
    "an apostrophe may be written either way",
    "I don’t mind, and you don't care",
    { "don't mind": "new", "don’t care": "new" },
    ["don't mind", "don't care"],
  ],
  [
    "the longest wins",
    "take care of it",
    { "take care": "learning", "take care of": "new" },
    ["take care of"],
  ],
])("%s", (_, sentence, saved, phrases) => {
  const plain = findPhraseHighlightMatches(
    splitTextIntoWords(sentence),
    buildPhraseHighlightIndex(new Map(Object.entries(saved))),
  );
  expect(plain.map(({ phrase }) => phrase)).toEqual(phrases);
  // Without detections both paths must agree on these rows.
  expect(mark(sentence, saved).map(({ phrase }) => phrase)).toEqual(phrases);
});

test("plain text measures phrases in parts, a subtitle line in characters", () => {
  const saved = { "go on": "new", "on with": "new" };
  const index = buildPhraseHighlightIndex(new Map(Object.entries(saved)));
  // Both phrases span three parts and share "on", so the earlier start decides.
  expect(findPhraseHighlightMatches(splitTextIntoWords("go on with"), index)).toMatchObject([
    { phrase: "go on" },
  ]);
  // Measured in characters, "on with" has 7 against 5 and wins.
  expect(mark("go on with", saved)).toMatchObject([{ phrase: "on with" }]);
});

test("a saved phrase that was detected too is marked once, with the detection's identity", () => {
  const sentence = "Please look up";
  // Parts 2 to 4 are "look", the space and "up". The saved match takes over the detection's id,
  // and the detection adds no second mark because its key is already learned.
  expect(mark(sentence, { "look up": "learning" }, [detected(sentence, "look up")])).toEqual([
    {
      startPartIndex: 2,
      endPartIndex: 4,
      phrase: "look up",
      learningStatus: "learning",
      clickTarget: expect.objectContaining({ source: "extracted", cacheIdentity: "id of look up" }),
    },
  ]);
  // With no detection the identity is built from the line's times and text, the offsets 7 and 14,
  // and the normalised phrase.
  expect(mark(sentence, { "look up": "learning" })[0]?.clickTarget.cacheIdentity).toBe(
    '[10,12,"Please look up",7,14,"look up"]',
  );
});

// The tolerance includes 0.25 itself. In the last row the text does match the slice from 8, but no
// part starts there, as "look" starts at 7.
test.each([
  ["within a quarter of a second", { subtitleStartTime: 10.25 }, 1],
  ["of another line's time", { subtitleStartTime: 10.3 }, 0],
  ["whose text is not there", { text: "look at" }, 0],
  ["that begins inside a word", { start: 8, text: "ook up" }, 0],
])("a detected phrase %s", (_, changes, marks) => {
  const sentence = "Please look up";
  expect(mark(sentence, {}, [detected(sentence, "look up", changes)])).toHaveLength(marks);
  // A mastered phrase is not in the index, yet its key still holds back the detection, whatever
  // its case.
  expect(mark(sentence, { "Look up": "mastered" }, [detected(sentence, "look up", changes)])).toHaveLength(0);
});
