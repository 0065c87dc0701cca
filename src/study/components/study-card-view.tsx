/*
 * Shows one study card: the front with its cue, then the back with the answer and the ratings. The
 * parent owns revealed and disabled, and this view reports what the learner does through
 * callbacks, whether it came by touch or by useStudyCardKeys. Revealing swaps both the scroll view
 * and the footer for new ones. The scroll ref and the grant to speak once belong to a single card,
 * so the parent has to mount a fresh view for the next one.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { displayDictionaryPartOfSpeech } from "@/dictionary/part-of-speech";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { StudyPronunciation } from "@/model/pronunciation";
import { PrimaryButton } from "@/ui/button";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useSettled } from "@/ui/use-settled";
import { useWordStyle } from "@/ui/use-word-style";
import type { FsrsRating } from "../review-contract";
import type { ReviewQueueCard } from "../review-records";
import { useStudyCardKeys } from "../study-card-keys";
import { CardActions } from "./card-actions";
import { CardBack } from "./card-back";
import { CardPronunciation } from "./card-pronunciation";
import { CardSentence } from "./card-sentence";
import { RatingBar } from "./rating-bar";

type StudyCardViewProps = {
  item: ReviewQueueCard;
  /**
   * Kept by the parent: onReveal only asks for the change, and the back appears when this turns
   * true.
   */
  revealed: boolean;
  /** The word can be heard. */
  english: boolean;
  pronunciation: StudyPronunciation;
  /** The moment from which the previews count, in milliseconds. */
  previewFrom: number;
  /**
   * Holds back the footer, the card actions and the keys together, so no way in stays open while
   * the others are shut.
   */
  disabled: boolean;
  /**
   * The order counts as well: a key gives an index into this list.
   */
  ratings: readonly FsrsRating[];
  /** What went wrong, above the card. */
  notice: ReactNode;
  onReveal: () => void;
  onGrade: (rating: FsrsRating) => void;
  onSkip: () => void;
  onMaster: () => void;
};

/** One card: its front, and once the learner has recalled it, its back with the ratings. */
export function StudyCardView({
  item,
  revealed,
  english,
  pronunciation,
  previewFrom,
  disabled,
  ratings,
  notice,
  onReveal,
  onGrade,
  onSkip,
  onMaster,
}: StudyCardViewProps) {
  const { colors } = useThemeColors();
  // The function itself is passed, so React calls it once on mount and keeps the closure it
  // returns. Writing oneGrant() would build a new closure on each render, though only the first
  // would be kept.
  const [autoPlay] = useState(oneGrant);
  const content = useRef<ScrollView>(null);
  // Reduced to a boolean so that the effect runs when a notice comes or goes. The notice is a new
  // element on each render of the parent, and depending on it would scroll the learner up again
  // and again.
  const hasNotice = Boolean(notice);
  useEffect(() => {
    // It stands at the top, and the learner may have read on.
    if (hasNotice) content.current?.scrollTo({ y: 0, animated: true });
  }, [hasNotice]);
  // At most one of the two handlers is set: onReveal on the front, onRate on the back, and neither
  // while disabled. Keys therefore cannot rate a card whose answer is still hidden.
  useStudyCardKeys({
    content,
    onReveal: disabled || revealed ? undefined : onReveal,
    onRate:
      disabled || !revealed
        ? undefined
        : (index) => {
            // With ratings of 1 and 3, index 1 gives 3, while index 2 gives undefined and is
            // ignored.
            const rating = ratings[index];
            if (rating) onGrade(rating);
          },
  });

  // Built once and used on either side: in the cue of the front, or handed to CardBack.
  const actions = (
    <CardActions item={item} centered={!revealed} disabled={disabled} onSkip={onSkip} onMaster={onMaster} />
  );
  const isWord = item.itemType === "vocabulary";
  // For any other item type this is false, which React draws as nothing. The front and back are
  // separate trees, so the sound control mounts anew on reveal; without the grant there, a turn
  // left unused on the front cannot be spent on the back.
  const speech = isWord && (
    <CardPronunciation
      key={item.id}
      item={item}
      english={english}
      preference={pronunciation}
      requestAutoPlay={revealed ? undefined : autoPlay}
    />
  );
  const partOfSpeech = displayDictionaryPartOfSpeech(item.dictionaryEntry?.pos);
  // The keys "front" and "back" keep React from reusing one ScrollView for both, so the answer
  // opens at its top and not at the offset the front was scrolled to. The key of the Footer
  // changes along with them, for the sake of useSettled inside it.
  return (
    <View style={styles.card}>
      {revealed ? (
        <ScrollView
          key="back"
          ref={content}
          tabIndex={-1}
          style={styles.content}
          contentContainerStyle={styles.back}
          showsVerticalScrollIndicator={false}
        >
          {notice}
          <View style={[styles.heading, { borderColor: colors.border }]}>
            <Prompt item={item} />
            {speech}
            {partOfSpeech !== "" && (
              <Text localize={false} tone="muted" style={styles.partOfSpeech}>
                {partOfSpeech}
              </Text>
            )}
          </View>
          <CardBack item={item} actions={actions} />
        </ScrollView>
      ) : (
        <ScrollView
          key="front"
          ref={content}
          style={styles.content}
          contentContainerStyle={styles.front}
          showsVerticalScrollIndicator={false}
        >
          {notice}
          <View style={styles.cue}>
            <Prompt item={item} centered />
            {speech}
            <CardSentence item={item} centered />
            {actions}
          </View>
        </ScrollView>
      )}
      <Footer key={revealed ? "ratings" : "reveal"}>
        {revealed ? (
          <RatingBar
            previews={item.previews}
            previewFrom={previewFrom}
            ratings={ratings}
            disabled={disabled}
            onGrade={onGrade}
          />
        ) : (
          <PrimaryButton disabled={disabled} onPress={onReveal} style={styles.reveal}>
            显示答案
          </PrimaryButton>
        )}
      </Footer>
    </View>
  );
}

/** The buttons under the thumb. Ratings and "show answer" take each other's place, which a double press must not notice. */
function Footer({ children }: { children: ReactNode }) {
  const copy = useZavCopy();
  const { colors } = useThemeColors();
  // Touches are let through only once useSettled says so. Its state begins anew with each mount,
  // which is why the parent gives Footer another key when the buttons change; with a constant key
  // the ratings would inherit the settled state of the reveal button.
  const pointerEvents = useSettled() ? "auto" : "none";
  return (
    <View
      role="toolbar"
      aria-label={copy("卡片操作")}
      style={[styles.footer, { borderColor: colors.border, pointerEvents }]}
    >
      {children}
    </View>
  );
}

/** Says yes once: a card speaks by itself when its front first shows. */
function oneGrant() {
  // Kept in the closure and not in React state, so asking for the grant causes no render. The
  // first call returns true and each later one false.
  let granted = false;
  return () => {
    const first = !granted;
    granted = true;
    return first;
  };
}

/** A longer sentence would push its own answer off the screen. */
const longSentence = 120;

/**
 * Length matters only for items that are not vocabulary: a prompt of 120 characters still gets
 * size 26, one of 121 gets size 20.
 */
function promptStyle({ itemType, prompt }: ReviewQueueCard) {
  if (itemType === "vocabulary") return styles.prompt;
  return prompt.length > longSentence ? styles.longPrompt : styles.sentencePrompt;
}

function Prompt({ item, centered = false }: { item: ReviewQueueCard; centered?: boolean }) {
  // The size chosen by item type is only the starting point; useWordStyle gets it together with
  // the prompt and returns the style that is used.
  const style = useWordStyle(item.prompt, promptStyle(item));
  return (
    <Text
      localize={false}
      accessibilityRole="header"
      accessibilityLanguage={item.language ?? "en"}
      style={[style, centered && { textAlign: "center" }]}
    >
      {item.prompt}
    </Text>
  );
}

/**
 * In front and cue, flexGrow lets a short card fill the height, so that its cue can stand in the
 * middle, while a long one still grows and scrolls.
 */
const styles = StyleSheet.create({
  card: { flex: 1 },
  content: { marginTop: 8 },
  front: { flexGrow: 1, gap: 16, paddingVertical: 16 },
  cue: { flexGrow: 1, alignItems: "center", justifyContent: "center", gap: 18 },
  back: { gap: 18, paddingTop: 12, paddingBottom: 24 },
  heading: {
    alignItems: "flex-start",
    gap: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
    paddingBottom: 12,
  },
  prompt: { fontSize: 38, lineHeight: 48, fontWeight: "700" },
  sentencePrompt: { fontSize: 26, lineHeight: 36, fontWeight: "700" },
  longPrompt: { fontSize: 20, lineHeight: 29, fontWeight: "700" },
  partOfSpeech: { fontSize: 15, lineHeight: 22 },
  footer: { borderTopWidth: StyleSheet.hairlineWidth, paddingTop: 12, paddingBottom: 12 },
  reveal: { minHeight: 52 },
});
