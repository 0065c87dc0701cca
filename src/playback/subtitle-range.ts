import type { TextRange } from "@/model/sentence-spans";

/** Words of one line from one edge to the other, which may lie in either order. */
export type SubtitleRangeSelection = {
  cueId: string;
  startWord: TextRange;
  endWord: TextRange;
  /** The edge that the next tapped word moves. */
  editing: "start" | "end";
};

export const changeSubtitleRange = (
  selection: SubtitleRangeSelection,
  start: number,
  end: number,
): SubtitleRangeSelection => ({
  ...selection,
  [selection.editing === "start" ? "startWord" : "endWord"]: { start, end },
});

export const selectedRange = ({ startWord, endWord }: SubtitleRangeSelection): TextRange => ({
  start: Math.min(startWord.start, endWord.start),
  end: Math.max(startWord.end, endWord.end),
});

export function subtitleRangeText(cue: { id: string; text: string }, selection: SubtitleRangeSelection) {
  if (selection.cueId !== cue.id) return "";
  const { start, end } = selectedRange(selection);
  return cue.text.slice(start, end);
}
