export type SubtitleCue = {
  id: string;
  /** Milliseconds from the start of the media; null in a transcript without times. */
  startMs: number | null;
  /** Null when the cue stays until the end of the media. */
  endMs: number | null;
  text: string;
};

const arrow = "-->";

/** Reads an SRT or WebVTT file, or a plain transcript, whose paragraphs become cues without times. */
export function parseSubtitleText(fileText: string): SubtitleCue[] {
  const cues: SubtitleCue[] = [];
  const uniqueId = createIdSource();
  const isWebVtt = /^\s*WEBVTT/.test(fileText);

  for (const [index, block] of splitIntoBlocks(fileText).entries()) {
    const lines = block.filter((line) => line !== "WEBVTT");
    const timing = lines.findIndex((line) => line.includes(arrow));
    if (timing < 0) {
      const isMetadata = isWebVtt && (index === 0 || /^(?:NOTE|STYLE|REGION)(?:\s|$)/.test(lines[0] ?? ""));
      if (lines.length === 0 || isMetadata) continue;
      cues.push({ id: uniqueId(`cue-${cues.length}`), startMs: null, endMs: null, text: cleanText(lines) });
      continue;
    }
    const text = cleanText(lines.slice(timing + 1));
    if (text === "") continue;
    const [start = "", end = ""] = (lines[timing] ?? "").split(arrow);
    cues.push({
      id: uniqueId((timing > 0 && lines[0]) || `cue-${cues.length}`),
      startMs: parseTimestamp(start.trim()),
      // WebVTT puts cue settings such as "align:start" behind the end time.
      endMs: parseTimestamp(end.trim().split(/\s/, 1)[0] ?? ""),
      text,
    });
  }
  return cues;
}

/** Trimmed lines, grouped at blank ones. Editors leave blanks on separator lines, so those count as empty. */
function splitIntoBlocks(text: string) {
  const blocks: string[][] = [];
  let block: string[] = [];
  for (const rawLine of text.split(/\r\n|\r|\n/)) {
    const line = rawLine.trim();
    if (line !== "") {
      if (block.length === 0) blocks.push(block);
      block.push(line);
    } else if (block.length > 0) {
      block = [];
    }
  }
  return blocks;
}

const cleanText = (lines: string[]) =>
  lines
    .join(" ")
    .replace(/<[^>]+>/g, "")
    .replace(/\s+/g, " ")
    .trim();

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
