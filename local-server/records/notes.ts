import type { EbookLocator } from "../../src/model/ebook-locator";
import type { LearningStatus } from "../../src/model/learning-status";
import type { PdfLocator } from "../../src/model/pdf-locator";
import { knownTranslation } from "../dictionary/parallel-texts";
import type { Catalogue } from "./catalogue";
import type { PerUser } from "./per-user";
import { sampleReply } from "./sample-conversations";
import { type Line, sampleSentences, sampleWords } from "./sample-notes";

/** A place in some material where a note was saved. */
export type NoteSource = {
  id: string;
  /** The sentence or passage that was saved with it. */
  text: string | null;
  episodeId?: string;
  episodeName?: string;
  /** Seconds. */
  startTime?: number;
  endTime?: number;
  documentId?: string;
  documentSectionId?: string;
  ebookLocator?: EbookLocator;
  pdfLocator?: PdfLocator;
  /** The conversation and its message. */
  zavSessionId?: string;
  chatMessageId?: string;
};

/** A sentence that shows a word in use. It may outlive the place that it came from. */
export type NoteExample = {
  id: string;
  sentence: string;
  translation: string | null;
  partOfSpeech: string | null;
  sourceId: string | null;
  /** The stored meaning that belongs to it. */
  contextId: string | null;
};

type Note = {
  id: string;
  translation: string | null;
  language: string;
  learningStatus: LearningStatus;
  createdAt: string;
  updatedAt: string;
  /** Null while it is not scheduled: new and mastered notes are not. */
  nextReviewAt: string | null;
  /** The learner's own. */
  notes: string | null;
  /** The latest place first. */
  sources: NoteSource[];
};
export type SavedWord = Note & {
  word: string;
  partOfSpeech: string | null;
  dictionaryEntryId: string | null;
  examples: NoteExample[];
};
export type SavedSentence = Note & { text: string };

/** What a learner saved while listening and reading. */
export type Notes = { words: SavedWord[]; sentences: SavedSentence[] };

export const newNotes = (): Notes => ({ words: [], sentences: [] });

const hour = 3_600_000;

const sourceOf = (id: string, { episode, ...line }: Line): NoteSource => ({
  id,
  ...line,
  episodeId: episode.id,
  episodeName: episode.name,
});

export function seedNotes({ now, catalogue }: { now: number; catalogue: Catalogue }): PerUser<Notes> {
  const time = (hours: number) => new Date(now + hours * hour).toISOString();
  const note = (index: number) => {
    const learningStatus = (["learning", "learning", "new", "mastered"] as const)[index % 4] ?? "new";
    const createdAt = time(-20 - index * 23);
    return {
      language: "en",
      learningStatus,
      createdAt,
      updatedAt: createdAt,
      // A third of them is due, another third follows within the day.
      nextReviewAt: learningStatus === "learning" ? time((index % 3) * 14 - 9) : null,
      notes: index === 0 ? "和 port 差不多，但更像避风的地方。" : null,
    };
  };
  return {
    usr_learner: {
      words: sampleWords(catalogue).map(({ id, word, line, meaning }, index) => {
        const { translation, partOfSpeech, entryId } = meaning;
        const source = sourceOf(`src_word${id}`, line);
        return {
          ...note(index),
          id: `voc_${id}`,
          word,
          translation,
          partOfSpeech,
          dictionaryEntryId: entryId,
          sources: [source],
          examples: [
            {
              id: `exa_${id}`,
              sentence: line.text,
              translation,
              partOfSpeech,
              sourceId: source.id,
              contextId: `ctx_${id}`,
            },
          ],
        };
      }),
      sentences: sampleSentences(catalogue).map((line, index) => ({
        ...note(index),
        id: `sen_${index + 1}`,
        text: line.text,
        translation: knownTranslation(line.text) ?? null,
        sources: [
          sourceOf(`src_sentence${index + 1}`, line),
          // The first one was saved from a reply of the assistant, too.
          ...(index === 0 ? [{ id: "src_reply", text: line.text, ...sampleReply }] : []),
        ],
      })),
    },
  };
}
