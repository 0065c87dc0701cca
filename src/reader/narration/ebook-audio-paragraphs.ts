// Not run by the app: how the server cuts a chapter into pieces to read aloud.

import type { EbookCue } from "@/reader/records/ebook-records";
import { ebookAudioVoiceConfig } from "./ebook-audio-voices";

type CueText = Pick<EbookCue, "containerCfi" | "rangeCfi" | "cueKey" | "text">;

/** A sentence of a text that is spoken in one piece. */
export type EbookAudioSentence = { cueKey: string; cfi: string; startOffset: number; endOffset: number };

/** What is spoken as one audio file. */
export type EbookAudioParagraph = {
  /** Counts through the whole chapter. */
  index: number;
  /** The text block of the chapter that it was cut from. */
  paragraphIndex: number;
  text: string;
  sentences: EbookAudioSentence[];
};

type Run = { containerCfi: string; text: string; sentences: EbookAudioSentence[] };

/** Neighbouring sentences of one block make one text. */
function containerRuns(cues: readonly CueText[]) {
  const runs: Run[] = [];
  for (const { containerCfi, rangeCfi, cueKey, text } of cues) {
    let run = runs.at(-1);
    if (run?.containerCfi !== containerCfi) {
      run = { containerCfi, text: "", sentences: [] };
      runs.push(run);
    }
    if (run.text) run.text += " ";
    const startOffset = run.text.length;
    run.text += text;
    run.sentences.push({ cueKey, cfi: rangeCfi, startOffset, endOffset: run.text.length });
  }
  return runs;
}

/** Where so many whole characters end. */
function windowEnd(text: string, from: number, maxCharacters: number) {
  const characters = [...text.slice(from, from + 2 * maxCharacters)].slice(0, maxCharacters);
  return from + characters.join("").length;
}

/** At the end of a sentence, else between two words, else anywhere. */
function cutAfter({ text, sentences }: Run, from: number, maxCharacters: number) {
  const end = windowEnd(text, from, maxCharacters);
  if (end >= text.length) return text.length;
  const sentence = sentences.findLast(({ endOffset }) => endOffset > from && endOffset <= end);
  if (sentence) return sentence.endOffset;
  const space = text.lastIndexOf(" ", end);
  return space > from ? space : end;
}

/** Cuts a chapter into the pieces that a voice can speak. */
export function ebookAudioParagraphs({ cues }: { cues: readonly CueText[] }, maxCharacters = 20_000) {
  const paragraphs: EbookAudioParagraph[] = [];
  for (const [paragraphIndex, run] of containerRuns(cues).entries()) {
    let from = 0;
    while (from < run.text.length) {
      const start = from;
      const end = cutAfter(run, start, maxCharacters);
      paragraphs.push({
        index: paragraphs.length,
        paragraphIndex,
        text: run.text.slice(start, end),
        sentences: run.sentences
          .filter(({ startOffset, endOffset }) => startOffset < end && endOffset > start)
          .map((sentence) => ({
            ...sentence,
            startOffset: Math.max(sentence.startOffset, start) - start,
            endOffset: Math.min(sentence.endOffset, end) - start,
          })),
      });
      from = end;
      while (run.text[from] === " ") from += 1;
    }
  }
  return paragraphs;
}

/** Emoji and rare Han characters count once. */
export const characterCount = (text: string) => [...text].length;

/** The lengths of a chapter's paragraphs, by the version of the voices that they are cut for. */
export const ebookAudioChapterStatistics = (chapter: { cues: readonly CueText[] }) =>
  Object.fromEntries(
    ["loongandy_v3", "elevenlabs-james"].map((voice) => {
      const { version, maxCharacters } = ebookAudioVoiceConfig(voice);
      const lengths = ebookAudioParagraphs(chapter, maxCharacters).map(({ text }) => characterCount(text));
      return [version, lengths];
    }),
  );
