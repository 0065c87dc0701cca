import {
  type EbookAudioParagraph,
  ebookAudioParagraphs,
} from "../../src/reader/narration/ebook-audio-paragraphs";
import { ebookAudioVoiceConfig, ebookAudioVoices } from "../../src/reader/narration/ebook-audio-voices";
import { ebookCueChapterSchema } from "../../src/reader/records/ebook-records";
import { fileSize } from "../http/send-file";
import { recording, speechFile, speechName } from "../http/speech";
import type { MadeBook } from "./book-maker";

export type NarrationParagraph = EbookAudioParagraph & { spineIndex: number };

/** By the chapter's checksum and the length that its voice can speak in one piece. */
const cut = new Map<string, NarrationParagraph[]>();

/** A chapter as this voice reads it; nothing for a chapter without text, such as a cover. */
export function narrationParagraphs({ chapters }: MadeBook, spineIndex: number, voice: string) {
  const { maxCharacters } = ebookAudioVoiceConfig(voice);
  const cues = chapters[spineIndex]?.cues;
  if (!cues) return [];
  const key = `${cues.checksum} ${maxCharacters}`;
  const known = cut.get(key);
  if (known) return known;
  const chapter = ebookCueChapterSchema.parse(JSON.parse(new TextDecoder().decode(cues.body)));
  const paragraphs = ebookAudioParagraphs(chapter, maxCharacters).map((paragraph) => ({
    ...paragraph,
    spineIndex,
  }));
  cut.set(key, paragraphs);
  return paragraphs;
}

/** The one speech program at hand lends all narrators its voices. */
function programVoice(id: string) {
  const speakers = ebookAudioVoices.map((voice) => voice.id);
  const voice = ebookAudioVoices[speakers.indexOf(id)];
  return `${voice?.accent.toLowerCase()}+${voice?.gender === "female" ? "f" : "m"}${1 + (speakers.indexOf(id) % 4)}`;
}

/** 16 bits a sample, 22,050 samples a second, behind a header of 44 bytes. */
const secondsOf = (bytes: number) => (bytes - 44) / (2 * 22_050);

/** The stored audio of a paragraph, and how many seconds it lasts; nothing as long as it has not been spoken. */
export async function spokenParagraph(voice: string, { text }: NarrationParagraph) {
  const name = speechName(programVoice(voice), text);
  const size = await fileSize(speechFile(name) ?? "");
  return size === undefined ? undefined : { name, duration: secondsOf(size) };
}

const speaking = new Map<string, Promise<unknown>>();

/** Each voice speaks one paragraph after another, in the order in which they were asked for. */
export function speakParagraph(voice: string, { text }: NarrationParagraph) {
  const before = speaking.get(voice) ?? Promise.resolve();
  const work = before.then(() => recording(programVoice(voice), text)).catch(() => {});
  speaking.set(voice, work);
  return work;
}
