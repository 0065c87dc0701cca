/*
 * Checks how an entry's phonetics and clips become labelled rows, first without a preference, then
 * for a study card, and which preference the schema refuses.
 */
import {
  defaultStudyPronunciation,
  dictionaryPronunciations,
  formatPhonetic,
  studyPronunciationSchema,
  studyPronunciations,
} from "./pronunciation";

const both = { phoneticUk: "ˈtəʊst", phoneticUs: "/toʊst/", audioUk: "uk.mp3", audioUs: "us.mp3" };

test("writes phonetics in one pair of slashes", () => {
  expect(["//tiː//", " / ", undefined].map(formatPhonetic)).toEqual(["/tiː/", null, null]);
});

test("offers a neutral clip when no accent can be heard", () => {
  // The blank American clip counts as silence, so a neutral row comes first; its label is null
  // because the accents already show phonetics.
  expect(dictionaryPronunciations({ ...both, audioUk: null, audioUs: " ", audio: "any.mp3" })).toMatchObject([
    { accent: null, label: null, audio: "any.mp3" },
    { accent: "uk", label: "英 /ˈtəʊst/" },
    { accent: "us", label: "美 /toʊst/" },
  ]);
  expect(dictionaryPronunciations({ phonetic: "tiː" })).toEqual([{ accent: null, label: "/tiː/" }]);
  expect(dictionaryPronunciations({ phoneticUk: "tiː", audioUk: "uk.mp3", audio: "any.mp3" })).toEqual([
    { accent: "uk", label: "英 /tiː/", audio: "uk.mp3" },
  ]);
});

test("a study card keeps to the chosen accent, also for an entry without accents", () => {
  const american = { ...defaultStudyPronunciation, display: "us" } as const;
  expect(studyPronunciations(both, american)).toEqual([
    { accent: "us", label: "美 /toʊst/", audio: "us.mp3" },
  ]);
  // The row takes the chosen accent but drops the clip, whose accent is unknown; toEqual overlooks
  // the undefined audio.
  expect(studyPronunciations({ phonetic: "tiː", audio: "any.mp3" }, american)).toEqual([
    { accent: "us", label: "/tiː/" },
  ]);
  expect(studyPronunciations({ phonetic: " ", audio: " " }, defaultStudyPronunciation)).toEqual([]);
});

test("automatic playback of both accents needs a choice", () => {
  // With display "both" and no accent the refinement yields null, which counts as a failure.
  const { error } = studyPronunciationSchema.safeParse({ ...defaultStudyPronunciation, autoPlay: true });
  expect(error?.issues).toMatchObject([
    { path: ["autoPlayAccent"], message: "Choose an accent for automatic playback" },
  ]);
});
