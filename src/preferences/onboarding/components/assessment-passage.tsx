/*
 * Draws the passage as one nested text, so that its words flow and wrap together while each word
 * or phrase can be tapped by itself. The passage is cut into sentences and these into pieces; a
 * tap sends the piece with its sentence to the dictionary.
 */
import { StyleSheet } from "react-native";
import { useLookUp } from "@/dictionary/use-look-up";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TextPart } from "@/ui/text-part";
import { useThemeColors } from "@/ui/theme";
import type { Passage } from "../onboarding-progress";
import { isWordPiece, type PassagePiece, passageSentences } from "../passage-pieces";
import { useReadingHighlights } from "../queries";

type AssessmentPassageProps = { passage: Passage; revision: number; userId: string };

/** The text of the reading test, its words and phrases to be tapped. */
export function AssessmentPassage({ passage, revision, userId }: AssessmentPassageProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const lookUp = useLookUp();
  const highlights = useReadingHighlights(userId, revision, passage);
  // Phrases are always coloured, single words only when highlighted. The search is in lower case,
  // so "The" matches an entry "the", and the entries must be in lower case too.
  const lookOf = ({ text, isPhrase }: PassagePiece) =>
    (isPhrase || highlights.has(text.toLowerCase())) && { color: colors.primary };
  return (
    <Surface>
      <Text style={kit.meta}>点按单词或短语查看释义</Text>
      <Text localize={false} accessibilityLanguage="en" style={styles.passage}>
        {passageSentences(passage).map(({ text: sentence, start: place, gap, pieces }) => [
          <TextPart key={`gap-${place}`} text={gap} />,
          ...pieces.map((piece) => {
            const { text, start, end } = piece;
            // Counted from the start of the passage, since start begins anew in each sentence: 40
            // + 5 gives 45. The gap's "gap-" prefix keeps its key apart from that of a first piece
            // at 0, which has the same number.
            const key = place + start;
            // Spaces and punctuation stay in the text but cannot be tapped.
            if (!isWordPiece(piece)) return <TextPart key={key} text={text} />;
            return (
              <TextPart
                key={key}
                text={text}
                style={lookOf(piece)}
                onPress={(point) => lookUp({ word: text, sentence, start, end, source: {}, ...point })}
              />
            );
          }),
        ])}
      </Text>
    </Surface>
  );
}

const styles = StyleSheet.create({ passage: { fontSize: 17, lineHeight: 29 } });
