// Prints what a three-hour subtitle file costs, once when an episode opens, then at each time report:
// `npx tsx scripts/bench-subtitles.ts`.
import { indexSubtitleCues, subtitleCueIndexAtTime } from "../src/model/cue-index";
import { parseSubtitleText } from "../src/model/subtitles";

const cueCount = 4_000;
const cueMs = (3 * 3_600_000) / cueCount;

const timestamp = (ms: number) => new Date(ms).toISOString().slice(11, 23).replace(".", ",");
const file = Array.from({ length: cueCount }, (_, index) => {
  const start = index * cueMs;
  return `${index + 1}\r\n${timestamp(start)} --> ${timestamp(start + cueMs - 100)}\r\n<i>Line ${index + 1}</i>, and\r\nwhat was said next.\r\n`;
}).join("\r\n");

/** The median of many runs, in milliseconds: the first ones still include the compiler's work. */
function measure(runs: number, work: (run: number) => unknown) {
  const times = Array.from({ length: runs }, (_, run) => {
    const start = performance.now();
    work(run);
    return performance.now() - start;
  });
  return times.sort((a, b) => a - b)[runs >> 1] ?? 0;
}

const cues = parseSubtitleText(file);
const findCue = indexSubtitleCues(cues);
const timeIn = (run: number) => (run * 7_919_000) % (3 * 3_600_000);

const print = (what: string, milliseconds: number) =>
  console.log(`${what.padEnd(32)}${(milliseconds * 1000).toFixed(1).padStart(10)} µs`);

console.log(`${cues.length} cues, ${(file.length / 1024).toFixed(0)} kB`);
print(
  "parse",
  measure(51, () => parseSubtitleText(file)),
);
print(
  "index",
  measure(501, () => indexSubtitleCues(cues)),
);
print(
  "time report, prepared index",
  measure(20_001, (run) => findCue(timeIn(run))),
);
print(
  "time report, linear rule",
  measure(20_001, (run) => subtitleCueIndexAtTime(cues, timeIn(run))),
);
