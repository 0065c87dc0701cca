/*
 * Checks which colour each part of one subtitle line gets from saved words, a wordbook and phrases
 * found by the server. Each case builds the index, finds the phrases in the line, and asks for the
 * colours with some marks switched off. The result is turned into an object from part text to
 * colour, so a case lists only what is marked.
 */
import type { LearningStatus } from "@/model/learning-status";
import type { DetectedPhrase } from "@/model/phrase-matching";
import {
  buildSubtitleLearningIndex,
  findSubtitlePhrases,
  type SubtitleHighlights,
  underlineColors,
} from "./subtitle-learning-index";

const text = "Now the clouds break up over the pier at six o’clock.";
const cue = { id: "1", text, startMs: 1000, endMs: 3000 };
const all: SubtitleHighlights = {
  learningWord: true,
  learningPhrase: true,
  wordbookCandidate: true,
  phraseCandidate: true,
  savedSentence: true,
};
/**
 * Offsets come from the text itself: "break up" gives 15 to 23. The times are in seconds and match
 * the cue's 1000 and 3000 ms.
 */
const detected = (phrase: string): DetectedPhrase => ({
  id: phrase,
  sentence: text,
  subtitleStartTime: 1,
  subtitleEndTime: 3,
  start: text.indexOf(phrase),
  end: text.indexOf(phrase) + phrase.length,
  text: phrase,
});
/**
 * These repeat the colours of the code under test, in the order new, learning, wordbook word,
 * found phrase.
 */
const [fresh, learning, wordbook, found] = ["#d97706", "#eab308", "#ea580c", "#4d7c0f"];

type Known = { notes?: Record<string, LearningStatus>; wordbook?: string[]; found?: string[] };

// In the first case "pier" is in the wordbook but already mastered, so it gets no colour at all.
// In the third, the hidden phrase "clouds break up" still blocks "up over", while "break" and "up"
// show their own marks.
test.each<[string, Known, Partial<SubtitleHighlights>, Record<string, string | undefined>]>([
  [
    "saved words by their status, wordbook words unless saved at all",
    {
      notes: { Clouds: "new", over: "learning", "o’clock": "new", pier: "mastered" },
      wordbook: ["now", "pier", "clouds"],
    },
    {},
    { Now: wordbook, clouds: fresh, over: learning, "o’clock": fresh },
  ],
  [
    "a phrase before its words, with the spaces in it",
    { notes: { "break up": "learning", up: "new" }, found: ["over the pier"] },
    {},
    { break: learning, " ": learning, up: learning, over: found, the: found, pier: found },
  ],
  [
    "the words of a phrase whose mark is off, and no other phrase over them",
    { notes: { "clouds break up": "new", up: "learning" }, wordbook: ["break"], found: ["up over"] },
    { learningPhrase: false },
    { break: wordbook, up: learning },
  ],
  [
    "nothing for what is switched off",
    { notes: { over: "learning" }, wordbook: ["now", "over"], found: ["break up"] },
    { learningWord: false, wordbookCandidate: false, phraseCandidate: false },
    {},
  ],
])("a line marks %s", (_name, known, changed, expected) => {
  const notes = Object.entries(known.notes ?? {}).map(([word, learningStatus]) => ({ word, learningStatus }));
  const words = (known.wordbook ?? []).map((normalizedWord) => ({ normalizedWord }));
  const index = buildSubtitleLearningIndex(notes, words, (known.found ?? []).map(detected));
  const phrases = findSubtitlePhrases(cue, index);
  // Every mark is on unless the case switches it off.
  const colors = underlineColors(phrases, index, { ...all, ...changed });
  // A space counts as marked when the one between "break" and "up" is.
  const marked = phrases.parts.flatMap((part, position) => {
    // Colours line up with the parts by position.
    const color = colors[position];
    // All spaces share one key in the result, so only the one after "break" is kept; the others
    // would overwrite it or add an entry.
    const isOtherSpace = part.text === " " && text.slice(0, part.start) !== "Now the clouds break";
    return color && !isOtherSpace ? [[part.text, color]] : [];
  });
  expect(Object.fromEntries(marked)).toEqual(expected);
});
