export type SubtitleCue = {
  id: string;
  /** Milliseconds from the start of the media; null in a transcript without times. */
  startMs: number | null;
  /** Null when the cue stays until the end of the media. */
  endMs: number | null;
  text: string;
};

const arrow = "-->";

/** Which of the lines with an arrow name times: a text may hold one, too. */
const times = /\d:\d|^[\d.,]+\s*-->/;
/** What a WebVTT file says about itself. */
const metadata = /^(?:WEBVTT|NOTE|STYLE|REGION)(?:\s|$)/;

type Timing = { id: string | undefined; startMs: number | null; endMs: number | null };

/**
 * Reads an SRT or WebVTT file, or a plain transcript, whose paragraphs become cues without times. Files from the wild
 * have empty lines in their subtitles and none between them, so only the next line with times ends a subtitle.
 */
export function parseSubtitleText(fileText: string): SubtitleCue[] {
  const cues: SubtitleCue[] = [];
  const uniqueId = createIdSource();
  const isWebVtt = /^\s*WEBVTT/.test(fileText);
  let timing: Timing | undefined;
  /** Since the last line with times. Empty ones are kept as paragraph marks. */
  let lines: string[] = [];
  let inMetadata = false;

  const add = (text: string, { id, startMs, endMs }: Timing) =>
    cues.push({ id: uniqueId(id ?? `cue-${cues.length}`), startMs, endMs, text });
  function finish() {
    if (timing) {
      const text = cleanText(lines);
      if (text !== "") add(text, timing);
    } else {
      for (const paragraph of paragraphsOf(lines)) add(cleanText(paragraph), untimed);
    }
  }

  for (const rawLine of linesOf(fileText)) {
    const line = rawLine.trim();
    if (line.includes(arrow) && times.test(line)) {
      const id = takeIdentifier(lines, timing === undefined);
      finish();
      const [start = "", end = ""] = line.split(arrow);
      // WebVTT puts cue settings such as "align:start" behind the end time.
      timing = { id, startMs: parseTimestamp(start.trim()), endMs: parseTimestamp(firstWord(end.trim())) };
      lines = [];
      inMetadata = false;
    } else if (line === "") {
      inMetadata = false;
      lines.push(line);
    } else {
      if (isWebVtt && !lines.at(-1) && metadata.test(line)) inMetadata = true;
      if (!inMetadata) lines.push(line);
    }
  }
  finish();
  return cues;
}

const untimed: Timing = { id: undefined, startMs: null, endMs: null };

/** Line ends of Windows, also doubled, lose their carriage returns when the lines are trimmed. */
const linesOf = (text: string) => text.split(text.includes("\n") ? "\n" : "\r");

const firstWord = (text: string) => text.replace(/\s.*/, "");

/** Takes the number or name of the next subtitle off the end of the lines before its times. */
function takeIdentifier(lines: string[], atStart: boolean) {
  let last = lines.length - 1;
  while (lines[last] === "") last--;
  const line = lines[last];
  if (line === undefined) return undefined;
  const touchesTimes = last === lines.length - 1;
  const beginsParagraph = last === 0 ? atStart : lines[last - 1] === "";
  // A number may stand apart from its times, or right below the text before. A name is told from text by its place.
  const isIdentifier = /^\d+$/.test(line) ? touchesTimes || beginsParagraph : touchesTimes && beginsParagraph;
  if (!isIdentifier) return undefined;
  lines.length = last;
  return line;
}

function paragraphsOf(lines: string[]) {
  const paragraphs: string[][] = [];
  for (const [index, line] of lines.entries()) {
    if (line === "") continue;
    if (lines[index - 1]) paragraphs.at(-1)?.push(line);
    else paragraphs.push([line]);
  }
  return paragraphs;
}

/** Without tags, and without places such as "{\\an8}". Most lines hold neither, and an idle search costs time as well. */
function cleanText(lines: string[]) {
  let text = lines.join(" ");
  if (text.includes("<")) text = text.replace(/<(?:\/?[a-z]|\d+:)[^<>]*>/gi, "");
  if (text.includes("{\\")) text = text.replace(/\{\\[^{}]*\}/g, "");
  return /[^\S ]| {2}/.test(text) ? text.replace(/\s+/g, " ").trim() : text.trim();
}

function parseTimestamp(text: string) {
  if (text === "") return null;
  const [seconds = 0, minutes = 0, hours = 0] = text.replace(",", ".").split(":").map(Number).reverse();
  const milliseconds = Math.round(((hours * 60 + minutes) * 60 + seconds) * 1000);
  return Number.isFinite(milliseconds) ? milliseconds : null;
}

/** Files joined from several parts repeat their numbers, while lists and selections need unique ids. */
function createIdSource() {
  const uses = new Map<string, number>();
  return (id: string) => {
    let unique = id;
    while (uses.has(unique)) {
      const count = (uses.get(id) ?? 1) + 1;
      uses.set(id, count);
      unique = `${id}-${count}`;
    }
    uses.set(unique, 1);
    return unique;
  };
}
