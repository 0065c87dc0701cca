/*
 * Chooses the dictionary entry and the settings with which a card's word is pronounced. The entry
 * is used only if it is for the same word as the prompt, and only English words are playable.
 */
import { MobileDictionaryPronunciation } from "@/dictionary/dictionary-pronunciation";
import { sameWord } from "@/model/phrase-key";
import type { StudyPronunciation } from "@/model/pronunciation";
import { useThemeColors } from "@/ui/theme";
import type { ReviewQueueCard } from "../review-records";

type CardPronunciationProps = {
  item: ReviewQueueCard;
  english: boolean;
  preference: StudyPronunciation;
  requestAutoPlay?: () => boolean;
};

/** How the word of a card is spoken. The entry of another form would give the wrong sound. */
export function CardPronunciation({ item, english, preference, requestAutoPlay }: CardPronunciationProps) {
  const { colors } = useThemeColors();
  const { dictionaryEntry, prompt } = item;
  // A mismatched entry is dropped as a whole, so neither its phonetic text nor its id is passed
  // on.
  const entry = dictionaryEntry && sameWord(dictionaryEntry.word, prompt) ? dictionaryEntry : undefined;
  // Without playback the phonetic text is all there is to show. An English word needs no entry to
  // be rendered.
  if (!english && !entry?.phonetic) return null;
  return (
    <MobileDictionaryPronunciation
      word={prompt}
      entry={entry}
      dictionaryEntryId={entry?.id}
      playable={english}
      preference={english ? preference : undefined}
      requestAutoPlay={requestAutoPlay}
      textStyle={{ color: colors.mutedForeground, fontSize: 15, lineHeight: 22 }}
    />
  );
}
