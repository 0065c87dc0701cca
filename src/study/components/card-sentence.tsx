/*
 * Draws a card's source sentence in one type size, muted and centred when asked, with the
 * highlight kept in the foreground colour.
 */
import { useThemeColors } from "@/ui/theme";
import type { ReviewQueueCard } from "../review-records";
import { StudySourceSentence } from "../study-source-sentence";

/** The sentence that the card was saved from. */
export function CardSentence({ item, centered = false }: { item: ReviewQueueCard; centered?: boolean }) {
  const { colors } = useThemeColors();
  // A missing or empty sentence renders nothing, so callers may use this without checking first.
  if (!item.sourceSentence) return null;
  return (
    <StudySourceSentence
      sentence={item.sourceSentence}
      word={item.itemType === "vocabulary" ? item.prompt : ""}
      language={item.language ?? "en"}
      style={[
        { fontSize: 16, lineHeight: 25 },
        centered && { color: colors.mutedForeground, textAlign: "center" },
      ]}
      highlightStyle={centered && { color: colors.foreground }}
    />
  );
}
