/*
 * Lays out the buttons with which the learner grades a card, each with the wait that the grade
 * would bring. The caller decides which ratings are offered and in what order, and gets the
 * pressed one back; nothing is graded or stored here. The wait is worked out from the card's
 * previews and the moment they count from, so both must belong to the same card.
 */
import { StyleSheet, View } from "react-native";
import { durationText } from "@/i18n/duration-text";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Button } from "@/ui/button";
import { FittedText } from "@/ui/fitted-text";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { FsrsRating } from "../review-contract";
import type { ReviewQueueCard } from "../review-records";
import { studyInterval } from "../study-clock";

/**
 * The Record type demands a label for each rating, so a new rating does not compile without one.
 */
const ratingLabels: Record<FsrsRating, string> = { 1: "忘记了", 2: "困难", 3: "记得", 4: "简单" };

type RatingBarProps = {
  previews: ReviewQueueCard["previews"];
  /** The moment from which the previews count, in milliseconds. */
  previewFrom: number;
  /**
   * Sets the layout too: more than two ratings wrap onto several lines.
   */
  ratings: readonly FsrsRating[];
  disabled: boolean;
  onGrade: (rating: FsrsRating) => void;
};

/** One button a rating, with the time until the card comes back. */
export function RatingBar({ previews, previewFrom, ratings, disabled, onGrade }: RatingBarProps) {
  const language = useInterfaceLanguage();
  const copy = useZavCopy();
  const { accents } = useThemeColors();
  // Marks the button for rating 3 and no other. It is a matter of looks and does not change what a
  // press does.
  const expected = { backgroundColor: accents.accentSurfaceStrong, borderColor: accents.accentBorder };
  return (
    <View style={styles.bar}>
      {ratings.map((rating) => {
        // Matched by rating and not by position, as the previews may come in another order or hold
        // ratings that are not offered.
        const preview = previews.find((candidate) => candidate.rating === rating);
        // A rating without a preview passes undefined on. The time is drawn only if an interval
        // comes back, and the button can be pressed either way.
        const interval = studyInterval(preview?.nextReviewAt, previewFrom);
        // With three or four ratings a basis of 47% puts two in a line: 94% leaves room for the
        // gap of 10, and a third does not fit. Growing then fills the line, so a lone third button
        // spans it. With one or two, a basis of 0 shares a single line evenly. The translated
        // label is the key of the text, so a change of language mounts a fresh one instead of
        // reusing the old.
        return (
          <Button
            key={rating}
            variant="outline"
            disabled={disabled}
            onPress={() => onGrade(rating)}
            style={[styles.button, { flexBasis: ratings.length > 2 ? "47%" : 0 }, rating === 3 && expected]}
          >
            <FittedText key={copy(ratingLabels[rating])} style={styles.label}>
              {ratingLabels[rating]}
            </FittedText>
            {interval && (
              <Text localize={false} style={styles.interval}>
                {durationText(interval, language)}
              </Text>
            )}
          </Button>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  button: { flexDirection: "column", flexGrow: 1, minHeight: 60, paddingVertical: 8 },
  label: { fontSize: 16, lineHeight: 22, fontWeight: "600" },
  interval: { fontSize: 12, lineHeight: 18, opacity: 0.8 },
});
