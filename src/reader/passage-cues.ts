import type { ReaderBlock } from "./pages/reader-blocks";
import {
  type ReaderFragment,
  type ReaderPage,
  readerAnchorPage,
  readerSearchPage,
} from "./pages/reader-pages";

const compact = (text: string) => text.replace(/\s+/g, "");

/** Where the passage stands in the text; of several places the one that lies nearest to `share` of the way through. */
function placeOf(passage: string, text: string, share: number) {
  const expected = share * text.length;
  let nearest = -1;
  for (let found = text.indexOf(passage); found >= 0; found = text.indexOf(passage, found + 1)) {
    if (nearest < 0 || Math.abs(found - expected) < Math.abs(nearest - expected)) nearest = found;
  }
  return nearest;
}

/**
 * The sentences that a passage of a section holds, in whole or in part. White space does not count: the page and the
 * server write it differently.
 */
export function cuesOfPassage<Cue extends { text: string }>(
  cues: readonly Cue[],
  sectionText: string,
  passage: string,
  share: number,
): Cue[] {
  const text = compact(sectionText);
  const wanted = compact(passage);
  const start = wanted ? placeOf(wanted, text, share) : -1;
  if (start < 0) return [];
  const end = start + wanted.length;
  let cursor = 0;
  return cues.filter((cue) => {
    const sentence = compact(cue.text);
    const found = text.indexOf(sentence, cursor);
    if (found < 0) return false;
    cursor = found + sentence.length;
    return found < end && cursor > start;
  });
}

type TranslatedCue = { text: string; translation: string | null };
type TranslatedText<Cue> = Pick<ReaderBlock<Cue>, "id" | "contentText" | "cues" | "translationText">;

/** The sentences that a piece of a section's translation translates. */
export function cuesOfTranslation<Cue extends TranslatedCue>(
  { cues, translationText }: Omit<TranslatedText<Cue>, "id">,
  { text, position }: Extract<ReaderFragment, { kind: "translation" }>,
): Cue[] {
  const all = translationText ?? "";
  const translated = cues.flatMap((cue) => (cue.translation ? { cue, text: cue.translation } : []));
  return cuesOfPassage(translated, all, text, position.start / all.length).map(({ cue }) => cue);
}

/**
 * The page with the translation of what the page at `index` begins with, or with the text of a translation; -1 without
 * one. The translation of an article stands behind all of the section. `left` is the learner's page of the text: the way
 * back from its translation, and from one whose text is not found.
 */
export function counterpartPage<Cue extends TranslatedCue>(
  pages: readonly ReaderPage[],
  index: number,
  block: TranslatedText<Cue>,
  left = -1,
) {
  const passage = pages[index]?.fragments.find((fragment) => fragment.text !== "");
  if (passage?.kind === "translation") {
    // What a translation begins with may stand on an earlier page than the one that led there.
    if (left >= 0 && counterpartPage(pages, left, block) === index) return left;
    const [cue] = cuesOfTranslation(block, passage);
    return cue ? readerSearchPage(pages, block.id, cue.text) : left;
  }
  const share = index / pages.filter(isSourcePage).length;
  const [cue] = passage ? cuesOfPassage(block.cues, block.contentText, passage.text, share) : [];
  const offset = cue?.translation ? (block.translationText?.indexOf(cue.translation) ?? -1) : -1;
  if (offset < 0) return pages.findIndex((page) => !isSourcePage(page));
  return readerAnchorPage(pages, { kind: "translation", blockId: block.id, fragmentIndex: 0, offset });
}

/** Whether the page begins with the text itself. */
export const isSourcePage = ({ fragments }: ReaderPage) => fragments[0]?.kind !== "translation";
