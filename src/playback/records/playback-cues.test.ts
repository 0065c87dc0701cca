/*
 * Checks how a line gets its translation and its marks, which files serve as subtitles, and how
 * highlights are read. These are pure functions, so each test hands in small records and compares
 * the returned values. Notes are built by playbackNotesFrom first and then passed to
 * mergePlaybackCues, the same path that saved words and sentences take into a line.
 */
import { mapMobileEpisodeHighlights } from "./episode-highlights";
import { mergePlaybackCues, playbackNotesFrom } from "./playback-cues";
import { subtitleSources } from "./subtitle-sources";

/**
 * Each cue lasts one second, so overlaps are easy to work out: lines at 500 and 1000 ms share 500
 * ms. A null start leaves the end null too.
 */
const cue = (startMs: number | null, text: string) => ({
  id: text,
  startMs,
  endMs: startMs === null ? null : startMs + 1_000,
  text,
});

test.each([
  ["in a track of its own", [1_000, 2_000, 3_000], [500, 2_500, 9_000, null], ["A", "B", "C", null]],
  ["that begins moments later", [1_100, 2_100, 3_100], [1_000, 2_000, 3_000], ["A", "B", "C"]],
  ["after lines that have none", [5_000, 7_000], [1_000, 3_000, 5_100, 6_900], ["A", "B", "A", "B"]],
])("each line gets the translation that runs with it, %s", (_, translated, spoken, expected) => {
  // The letter tells which translation was picked. In the last row the line at 6900 ms misses A,
  // which ends at 6000, and shares 900 ms with B.
  const translation = translated.map((startMs, index) => cue(startMs, "ABC".charAt(index)));
  const merged = mergePlaybackCues(
    spoken.map((startMs, index) => cue(startMs, `${index}`)),
    translation,
  );
  expect(merged.map(({ translation }) => translation)).toEqual(expected);
});

test("saved words mark whole words only, saved sentences their text in any spacing", () => {
  const notes = playbackNotesFrom(
    { list: [{ word: "can" }, { word: "c++" }, { word: " " }, { word: "étude" }, { word: "one-way" }] },
    [
      { id: "s1", text: "Can  you? " },
      { id: "s2", text: "can you?" },
      { id: "s3", text: null },
    ],
  );
  // "A candle" and "Études" hold a saved word only as part of a longer one, so they stay unmarked.
  const texts = ["Can you?", "A candle", "I write C++, you?", "Études", "An étude", "One-way streets"];
  const merged = mergePlaybackCues(
    texts.map((text) => cue(0, text)),
    [],
    notes,
  );
  expect(merged.map(({ savedWords }) => savedWords)).toEqual([
    ["can"],
    [],
    ["c++"],
    [],
    ["étude"],
    ["one-way"],
  ]);
  expect(merged.map(({ savedSentenceId }) => savedSentenceId)).toEqual(["s1", ...Array(5).fill(null)]);
});

/**
 * The null url makes the Chinese entry fall back to its srtUrl.
 */
const files = { english: { url: "en.vtt" }, chinese: { url: null, srtUrl: "zh.srt" } };
test.each([
  { language: "english", wanted: "zh-Hans", source: "en.vtt", translation: "zh.srt" },
  { language: "english", wanted: "de", source: "en.vtt", translation: undefined },
  { language: "chinese", wanted: undefined, source: "zh.srt", translation: "en.vtt" },
  { language: "english", wanted: "en", source: "en.vtt", translation: undefined },
  { language: "french", wanted: "zh-Hans", source: "en.vtt", translation: "zh.srt" },
])("a $language episode for $wanted", ({ language, wanted, source, translation }) => {
  expect(subtitleSources({ language, subtitles: files }, wanted)).toMatchObject({ source, translation });
});

test("highlights lose their broken entries, and show a translation only in the wanted language", () => {
  const record = {
    summary: " A day at sea. ",
    translatedSummary: "海上一天。",
    translationLanguage: "chinese",
    highlights: [
      { time: 12, title: "Start", description: "They leave.", translatedTitles: { japanese: "出発" } },
      { time: "12", title: "Broken", description: "No time." },
    ],
  };
  // The one expected entry also proves that the broken one is gone, because toMatchObject compares
  // the length of arrays.
  expect(mapMobileEpisodeHighlights(record, "chinese")).toMatchObject({
    summary: "A day at sea.",
    translatedSummary: "海上一天。",
    highlights: [{ title: "Start", translatedTitle: null }],
  });
  // The single translatedSummary belongs to the language that the record names, Chinese, so it
  // must not show up for Japanese.
  expect(mapMobileEpisodeHighlights(record, "japanese")).toMatchObject({
    translatedSummary: null,
    highlights: [{ translatedTitle: "出発" }],
  });
  expect(mapMobileEpisodeHighlights({ summary: " " }, "chinese")).toBeNull();
});
