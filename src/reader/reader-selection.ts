import type { EbookLocator } from "@/model/ebook-locator";
import type { LearningSource } from "@/model/learning-sources";
import type { ReaderBlock } from "./pages/reader-blocks";
import type { ReaderFragment } from "./pages/reader-pages";
import { cuesOfPassage, cuesOfTranslation } from "./passage-cues";
import type { MobileReaderCue } from "./records/reader-data";

/** A passage that the learner holds, and what they make of it. */
export type ReaderSelection = {
  text: string;
  /** The sentences of the passage, to choose one from. */
  cues: MobileReaderCue[];
  source: LearningSource;
  /** Stays marked in the text until another passage is chosen. */
  passage: ReaderFragment;
  /** Where the passage stands, whatever the learner makes of its text. */
  place: { sectionIndex: number; ebookLocator?: EbookLocator };
  /** The sentence that was chosen of it, by its key, and its translation. */
  cueKey?: string;
  translation: string | null;
  /** Chinese copy on what the selection is good for. */
  hint: string;
};

function heldText(block: ReaderBlock<MobileReaderCue>, passage: ReaderFragment, share: number) {
  const { cues, contentText } = block;
  if (passage.kind !== "translation")
    return { text: passage.text, cues: cuesOfPassage(cues, contentText, passage.text, share) };
  const translated = cuesOfTranslation(block, passage);
  // Without a sentence that it belongs to, a translation stands for all of the text.
  if (translated.length === 0) return { text: contentText, cues };
  return { text: translated.map(({ text }) => text).join(" "), cues: translated };
}

/**
 * A document's block is all of a section, of which the learner holds one passage. `share` is how far into the section
 * it stands.
 */
export function selectPassage(
  documentId: string,
  block: ReaderBlock<MobileReaderCue>,
  passage: ReaderFragment,
  share: number,
): ReaderSelection {
  const { cues, ebookLocator, sectionId, sectionIndex, contentText } = block;
  const chosen = { passage, place: { sectionIndex, ebookLocator }, translation: null };
  if (ebookLocator) {
    const hint = "已定位到书籍段落，可保存到学习。";
    return { ...chosen, text: contentText, cues, source: { documentId, ebookLocator }, hint };
  }
  const held = heldText(block, passage, share);
  const hint =
    held.cues.length > 0
      ? "从下方选择一个句子，可精确收藏到句子笔记。"
      : "当前章节没有可用的句子索引，可继续翻译、解释或保存生词。";
  const source = { documentId, documentSectionId: sectionId };
  return { ...chosen, ...held, source, hint };
}

export function selectCue(selection: ReaderSelection, cue: MobileReaderCue): ReaderSelection {
  const { documentId, documentSectionId = "" } = selection.source;
  const { blockId, key, cueSetChecksum, startOffset, endOffset, ebookLocator } = cue;
  const source = ebookLocator
    ? { documentId, ebookLocator }
    : {
        documentId,
        documentSectionId,
        documentBlockId: blockId,
        documentCueKey: key,
        documentCueSetChecksum: cueSetChecksum,
        documentStartOffset: startOffset,
        documentEndOffset: endOffset,
      };
  const hint = "已定位到句子，可保存或继续分析。";
  return { ...selection, text: cue.text, source, cueKey: key, translation: cue.translation, hint };
}

/** A changed text has no exact place any more. */
export function editSelection(selection: ReaderSelection, text: string): ReaderSelection {
  const { documentId, documentSectionId } = selection.source;
  const hint = "文本已修改；如需收藏句子，请重新选择原文句子。";
  const source = { documentId, documentSectionId };
  return { ...selection, text, source, cueKey: undefined, translation: null, hint };
}

/** Sentences are kept with their exact place in the text. */
export const canSaveSentence = ({ source }: ReaderSelection) =>
  Boolean(source.documentCueKey || source.ebookLocator);
