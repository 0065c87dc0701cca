/*
 * Follows a chapter from its text to narration that can be heard, with plain values and no state
 * shared between tests. Sentences are joined and cut into paragraphs, what is still to be narrated
 * is priced, and sentences are found again in the audio by the times of their characters. The
 * later tests take narrations, parsed as a listing or built by hand, and ask where listening
 * resumes, what follows a track and whether an order has arrived.
 */
import { speechCreditCost } from "@/server/credits/credits-accounting";
import { ebookAudioCost, ebookAudioEstimate } from "./ebook-audio-estimate";
import {
  currentNarration,
  ebookAudioListingSchema,
  followingTrack,
  isOrdered,
  playable,
  resumePlace,
} from "./ebook-audio-listing";
import { ebookAudioChapterStatistics, ebookAudioParagraphs } from "./ebook-audio-paragraphs";
import { ebookAudioSentenceTimings } from "./ebook-audio-timings";

/**
 * Keys and ranges count through the whole chapter, so the second text is k1 and c1 whichever block
 * holds it.
 */
const chapter = (...texts: [container: string, text: string][]) => ({
  cues: texts.map(([containerCfi, text], index) => ({
    containerCfi,
    text,
    cueKey: `k${index}`,
    rangeCfi: `c${index}`,
  })),
});

test.each<[string, [string, string][], string[]]>([
  [
    "one block is one paragraph",
    [
      ["A", "One."],
      ["A", "Two."],
    ],
    ["One. Two."],
  ],
  [
    "a block that returns is a new one",
    [
      ["A", "a"],
      ["B", "b"],
      ["A", "c"],
    ],
    ["a", "b", "c"],
  ],
  [
    "a sentence's end goes before a later space",
    [
      ["A", "Hi."],
      ["A", "a b c d e f"],
    ],
    ["Hi.", "a b c d e", "f"],
  ],
  ["a long sentence is cut between words", [["A", "abcdef ghijkl"]], ["abcdef", "ghijkl"]],
  ["no character is cut in two", [["A", "😀".repeat(12)]], ["😀".repeat(10), "😀😀"]],
])("%s", (_, texts, expected) => {
  // The limit of 10 counts whole characters: twelve emoji have a string length of 24, yet give
  // pieces of ten and two. In the "Hi." row a space further on would also fit, but the cut falls
  // where the sentence ends.
  expect(ebookAudioParagraphs(chapter(...texts), 10).map(({ text }) => text)).toEqual(expected);
});

test("a sentence over two paragraphs is listed in both, as far as each holds it", () => {
  const [, second, third] = ebookAudioParagraphs(chapter(["A", "x"], ["B", "abcdef ghijkl"]), 10);
  // Offsets count within each piece, not within the sentence: both halves are six characters long,
  // and the space at the cut belongs to neither.
  const offsets = { startOffset: 0, endOffset: 6 };
  const sentences = [{ cueKey: "k1", cfi: "c1", ...offsets }];
  // "x" takes index 0, so the halves are 1 and 2, while paragraphIndex stays 1 for both because
  // they share block B.
  expect([second, third]).toEqual([
    { index: 1, paragraphIndex: 1, text: "abcdef", sentences },
    { index: 2, paragraphIndex: 1, text: "ghijkl", sentences },
  ]);
});

test("only what is neither narrated nor under way is paid for", () => {
  const paragraph = (index: number, state: object) => ({
    spineIndex: 1,
    index,
    audioSaved: false,
    active: false,
    ...state,
  });
  const existing = [paragraph(0, { audioSaved: true }), paragraph(1, { active: true }), paragraph(2, {})];
  const statistics = [{ spineIndex: 1, characters: [100, 200, 7] }];
  // Chapter 1 is asked for twice but counted once. The saved 100 and the active 200 characters
  // cost nothing, which leaves 7 at 20,000 each; the paragraph count still includes all three.
  expect(ebookAudioEstimate(statistics, [1, 1], existing)).toEqual({
    amount: 140_000,
    characters: 7,
    paragraphs: 3,
  });
  // A chapter without statistics must throw, or it would be quoted as free.
  expect(() => ebookAudioEstimate(statistics, [2], [])).toThrow("Missing ebook audio statistics");
  expect([ebookAudioCost("😀"), speechCreditCost("recognition", 1, 5_000_000)]).toEqual([20_000, 84]);
  // The sentence has no space to cut at. Its 15,000 characters fit the limit of 20,000 whole, but
  // are split at the other provider's 10,000.
  expect(ebookAudioChapterStatistics(chapter(["A", "😀".repeat(15_000)]))).toEqual({
    "ebook-audio:v1": [15_000],
    "ebook-audio:elevenlabs:v1": [10_000, 5000],
  });
});

test("sentences are found in the audio, within the tolerance of the providers", () => {
  const sentence = (startOffset: number, endOffset: number) => ({
    cueKey: "k",
    cfi: "c",
    startOffset,
    endOffset,
  });
  // Only the times of letters and numbers count, so the first sentence ends with "A" at 1 and not
  // with its full stop at 1.5.
  const timings = (overlap: number, end: number, text = "A. B.") =>
    ebookAudioSentenceTimings(
      text,
      [sentence(0, 2), sentence(3, 5)],
      [
        { index: 0, start: 0.1, end: 1 },
        { index: 1, start: 1, end: 1.5 },
        { index: 3, start: 1 - overlap, end },
      ],
      2,
    );
  expect(timings(0.04, 2.04).map(({ start, end }) => [start, end])).toEqual([
    [0.1, 1],
    [0.96, 2.04],
  ]);
  // With a duration of 2 and a tolerance of 0.05, an end may reach 2.05: 2.04 passed above, 2.06
  // does not.
  expect(() => timings(0, 2.06)).toThrow("Invalid audio character alignment");
  // The first sentence ends at 1, so the second may start from 0.95; here it starts at 0.94.
  expect(() => timings(0.06, 2)).toThrow("Invalid audio sentence alignment");
  expect(() => timings(0, 2, "A. !.")).toThrow("Audio sentence has no aligned characters");
});

test("listening goes on with the narration heard last, where it stopped", () => {
  const paragraph = (id: string, more: object = { url: "u", duration: 10 }) => ({
    id,
    spineIndex: 1,
    index: 0,
    active: false,
    ...more,
  });
  const narration = (id: string, updatedAt: string | undefined, paragraphs: object[]) => ({
    id,
    voice: "new-voice",
    paragraphs,
    progress: updatedAt && { paragraphId: "p", seconds: 3, updatedAt },
  });
  // The voice is not in the catalogue, and the listing must parse all the same.
  const listing = ebookAudioListingSchema.parse({
    contentChecksum: "c",
    chapters: [],
    voices: [],
    audios: [
      narration("never", undefined, [paragraph("p")]),
      narration("today", "2026-12-02T08:00:00Z", [paragraph("p"), paragraph("q", {}), paragraph("r")]),
      narration("yesterday", "2026-12-01T08:00:00+08:00", [paragraph("p")]),
      narration("silent", "2026-12-03T08:00:00Z", [paragraph("p", { duration: 0, url: "u" })]),
    ],
  });
  // "silent" has the newest progress and is named in the call, but its only paragraph lasts 0
  // seconds, so it drops out and "today" wins.
  const { narrations, current } = currentNarration(listing, "silent");
  expect([narrations.length, current?.id]).toEqual([3, "today"]);
  const tracks = current ? playable(current) : [];
  const place = (paragraphId: string, seconds: number) => {
    const found = resumePlace(tracks, { paragraphId, seconds });
    return found && [found.track.id, found.seconds];
  };
  // The end of "p" leads to the start of "r", since "q" has no audio. Past the end of the last
  // track, or for an unknown paragraph, there is no place.
  expect([place("p", 3), place("p", 10), place("r", 10.2), place("gone", 1)]).toEqual([
    ["p", 3],
    ["r", 0],
    undefined,
    undefined,
  ]);
});

test("a paragraph that is being spoken is waited for, one that cannot be heard is left out", () => {
  const [heard, spoken, silent, next] = [
    { url: "u", duration: 1 },
    { active: true },
    {},
    { url: "u", duration: 1 },
  ].map((state, index) => ({ id: `p${index}`, spineIndex: 1, index, active: false, ...state }));
  const after = (...paragraphs: (typeof heard)[]) =>
    followingTrack({ paragraphs: paragraphs.flatMap((paragraph) => paragraph ?? []) }, "p0");
  // The active paragraph holds back the playable one behind it; otherwise the listener would skip
  // text that is about to arrive.
  expect(after(heard, silent, spoken, next)).toBe("soon");
  expect(after(heard, silent, next)).toBe(next);
  expect(after(heard, silent)).toBeUndefined();
});

test("an order has arrived when the whole chapter is narrated or under way", () => {
  const paragraphs = [
    { url: "u", duration: 1 },
    { active: true },
    { spineIndex: 2, url: "u" },
    { spineIndex: 2 },
  ];
  const listing = ebookAudioListingSchema.parse({
    contentChecksum: "c",
    chapters: [],
    voices: [],
    audios: [
      {
        id: "n",
        voice: "a",
        paragraphs: paragraphs.map((each) => ({ id: "p", spineIndex: 1, index: 0, ...each })),
      },
    ],
  });
  const orders = [
    { voice: "a", chapters: [1] },
    { voice: "a", chapters: [1, 2] },
    { voice: "a", chapters: [3] },
    { voice: "b", chapters: [1] },
  ];
  // Chapter 2 has a paragraph that is neither narrated nor active. Chapter 3 has no paragraphs at
  // all, which must not pass as complete, and voice "b" has no narration.
  expect(orders.map((order) => isOrdered(listing, order))).toEqual([true, false, false, false]);
});
