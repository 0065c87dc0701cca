import { mapMobileEpisodeHighlights } from "./episode-highlights";
import { mergePlaybackCues, playbackNotesFrom } from "./playback-cues";
import { subtitleSources } from "./subtitle-sources";

const cue = (startMs: number | null, text: string) => ({
  id: text,
  startMs,
  endMs: startMs === null ? null : startMs + 1_000,
  text,
});

test("each line gets the translation that runs with it", () => {
  const source = [cue(500, "a"), cue(2_500, "b"), cue(9_000, "c"), cue(null, "d")];
  const translation = [cue(1_000, "A"), cue(2_000, "B"), cue(3_000, "C")];
  expect(mergePlaybackCues(source, translation).map(({ translation }) => translation)).toEqual([
    "A",
    "B",
    "C",
    null,
  ]);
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
  expect(mapMobileEpisodeHighlights(record, "chinese")).toMatchObject({
    summary: "A day at sea.",
    translatedSummary: "海上一天。",
    highlights: [{ title: "Start", translatedTitle: null }],
  });
  expect(mapMobileEpisodeHighlights(record, "japanese")).toMatchObject({
    translatedSummary: null,
    highlights: [{ translatedTitle: "出発" }],
  });
  expect(mapMobileEpisodeHighlights({ summary: " " }, "chinese")).toBeNull();
});
