/*
 * Checks that subtitle files of many shapes become the expected cues, and that a playback time
 * finds its cue. The parser is held to exact results and to a time limit; the prepared index is
 * compared with the direct lookup on random lists.
 */
import { indexSubtitleCues, subtitleCueIndexAtTime } from "./cue-index";
import { parseSubtitleText } from "./subtitles";

const cue = (id: string, startMs: number | null, endMs: number | null, text: string) => ({
  id,
  startMs,
  endMs,
  text,
});

// Some results need tracing. "1:02:03:04" keeps its last three parts, 2 h 3 min 4 s, hence
// 7,384,000 ms. A second "1" becomes "1-2", so the file's own "1-2" has to become "1-2-2". "42"
// stays text because it stands right below "Two" and apart from the next times; that cue is then
// named "cue-2" after the two before it. A block without words adds no cue and uses up no number.
test.each([
  [
    "SRT with Windows line ends, markup and an open end",
    "1\r\n00:00:01,000 --> 00:00:02,500\r\n<i>Hello</i>\r\n  there\r\n\r\n2\r\n00:00:05,000 -->\r\nBye\r\n",
    [cue("1", 1000, 2500, "Hello there"), cue("2", 5000, null, "Bye")],
  ],
  [
    "WebVTT with a described header, notes, styles and cue settings behind blanks or tabs",
    "\uFEFFWEBVTT - Pilot\nKind: captions\n\nNOTE\nchecked twice\n\nSTYLE\n::cue { color: red }\n\n01:02.5 --> 01:04.000 align:start line:90%\nOne\n\nintro\n1:02:03:04 --> 02:03:05\talign:start\nTwo",
    [cue("cue-0", 62_500, 64_000, "One"), cue("intro", 7_384_000, 7_385_000, "Two")],
  ],
  [
    "blank separator lines, old line ends, and numbers that begin anew",
    "1\r00:01 --> 00:02\rOne\r \r1\r00:03 --> 00:04\rTwo\r\t\r1-2\r00:05 --> 00:06\rThree",
    [cue("1", 1000, 2000, "One"), cue("1-2", 3000, 4000, "Two"), cue("1-2-2", 5000, 6000, "Three")],
  ],
  [
    "a timed block without words, and one with an unreadable time",
    "00:01 --> 00:02\n<b></b>\n\nsoon --> 00:04\nLater",
    [cue("cue-0", null, 4000, "Later")],
  ],
  [
    "empty lines inside of subtitles, and between a number and its times",
    "1\n\n00:01 --> 00:02\nOne,\n\nstill one.\n\n2\n\n00:03 --> 00:04\n \nTwo\n42\n\n00:05 --> 00:06\n7\n\n",
    [cue("1", 1000, 2000, "One, still one."), cue("2", 3000, 4000, "Two 42"), cue("cue-2", 5000, 6000, "7")],
  ],
  [
    "doubled line ends, and no empty lines between subtitles",
    "1\r\r\n00:01 --> 00:02\r\r\nOne\r\r\n2\r\r\n00:03 --> 00:04\r\r\nTwo",
    [cue("1", 1000, 2000, "One"), cue("2", 3000, 4000, "Two")],
  ],
  [
    "places, hearts and arrows in the text",
    "00:01 --> 00:02\n{\\an8}I <3 you <i>so</i> much\n\n00:03 --> 00:04\nHere --> there",
    [cue("cue-0", 1000, 2000, "I <3 you so much"), cue("cue-1", 3000, 4000, "Here --> there")],
  ],
  [
    "a plain transcript",
    "First line\nof a paragraph.\n\nNOTE well: &amp; stays.",
    [
      cue("cue-0", null, null, "First line of a paragraph."),
      cue("cue-1", null, null, "NOTE well: &amp; stays."),
    ],
  ],
])("reads %s", (_, text, cues) => expect(parseSubtitleText(text)).toEqual(cues));

test("a text full of open brackets is read in no time", () => {
  // 400,000 characters in which no bracket ever closes. Each search gives up at the next opening
  // bracket, so the work grows evenly with the length, and nothing is removed.
  const text = `<a{\\\\`.repeat(80_000);
  const start = performance.now();
  expect(parseSubtitleText(text)[0]?.text).toHaveLength(text.length);
  expect(performance.now() - start).toBeLessThan(500);
});

// A cue counts until the next one starts: 1500 lies in the gap and still gives 0, and 5000, behind
// the last end, gives 1.
test("between two cues the earlier one counts, before the first none", () => {
  const cues = [
    { startMs: 0, endMs: 1000 },
    { startMs: 2000, endMs: 3000 },
  ];
  // 1999.9997 is how a player may name the second cue's start.
  expect([-1, 500, 1500, 1999.9997, 5000].map((time) => subtitleCueIndexAtTime(cues, time))).toEqual([
    -1, 0, 0, 1, 1,
  ]);
});

test("the prepared index agrees with the plain rule on every list", () => {
  const below = (limit: number) => Math.floor(Math.random() * limit);
  for (let round = 0; round < 500; round++) {
    const cues = Array.from({ length: below(7) }, () => {
      const startMs = below(20);
      // About one start in 25 and one end in six is missing. Ends lie 0 to 8 behind the start, so
      // cues may overlap or have no length.
      return { startMs: below(25) ? startMs : null, endMs: below(6) ? startMs + below(9) : null };
    });
    // Every fourth list stays unsorted, so the index may not rely on order.
    if (round % 4) cues.sort((a, b) => (a.startMs ?? 0) - (b.startMs ?? 0));
    const find = indexSubtitleCues(cues);
    // Runs from before the first possible start to behind the last possible end, 19 + 8 = 27.
    for (let time = -1; time < 30; time++) {
      // The list and the time stand on both sides so that a failure shows them.
      expect({ cues, time, index: find(time) }).toEqual({
        cues,
        time,
        index: subtitleCueIndexAtTime(cues, time),
      });
    }
  }
});
