// Not run by the app: only a page for tests shows it.

import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { StructuredSentenceAnalysis } from "../records/sentence-summary";

/**
 * Each part is drawn only when its own value is there, so text, translation and analysis may come
 * one after the other. With none of them and no flag set, an empty container remains.
 */
type SentenceGrammarSummaryProps = {
  text?: string;
  translation?: string | null;
  /**
   * Outranks both flags below: as soon as it is there, neither the alert nor the waiting text is
   * drawn, even if a flag is still true.
   */
  structuredAnalysis?: StructuredSentenceAnalysis | null;
  /**
   * Outranks `isAnalyzingStructured`: with both true and no analysis, only the alert is shown.
   */
  structuredAnalysisError?: boolean;
  isAnalyzingStructured?: boolean;
  /**
   * False leaves out the sentence and the divider under it; a translation still gets its card.
   */
  showSentence?: boolean;
  /** In the reader's language already. */
  labels: Record<
    | "basicPattern"
    | "sentenceFunction"
    | "sentenceStructure"
    | "voice"
    | "tense"
    | "clauseType"
    | "chineseTranslation"
    | "complexity"
    | "grammarFramework"
    | "summaryUnavailable"
    | "generatingSummary",
    string
  >;
};

/** A sentence with its translation, how hard it is, and how it is built. */
export function SentenceGrammarSummary({
  text,
  translation,
  structuredAnalysis: analysis,
  structuredAnalysisError = false,
  isAnalyzingStructured = false,
  showSentence = true,
  labels,
}: SentenceGrammarSummaryProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // Holds the text itself when it is to be shown and a falsy value otherwise, so the card, the
  // sentence and the divider can all test this one name.
  const sentence = showSentence && text;
  // Pairs each label with its value and drops pairs whose value is missing or empty, so that no
  // label stands alone. An analysis with only a tense and a voice gives two rows, voice first;
  // with none left the heading goes too. The labels also serve as React keys and must therefore
  // differ from each other.
  const framework = [
    [labels.basicPattern, analysis?.patternStructure],
    [labels.sentenceFunction, analysis?.sentenceFunction],
    [labels.sentenceStructure, analysis?.patternType],
    [labels.voice, analysis?.patternVoice],
    [labels.tense, analysis?.sentenceTense],
    [labels.clauseType, analysis?.clauseType],
  ].filter((row): row is [string, string] => Boolean(row[1]));
  // The score is tested by its type because 0 is a valid score, which a plain truth test would
  // skip. Its label is made from the copy's template with an empty value, and `trimEnd` removes
  // the white space this may leave.
  return (
    <View style={styles.summary}>
      {(sentence || translation) && (
        <Surface>
          {sentence && (
            <Text localize={false} selectable style={styles.sentence}>
              {sentence}
            </Text>
          )}
          {sentence && translation && <View style={[styles.divider, { backgroundColor: colors.border }]} />}
          {translation && (
            <View style={styles.block}>
              <Text localize={false} style={kit.meta}>
                {labels.chineseTranslation}
              </Text>
              <Text localize={false} selectable>
                {translation}
              </Text>
            </View>
          )}
        </Surface>
      )}
      {typeof analysis?.complexityScore === "number" && (
        <Complexity
          // The meter stands in place of the value.
          label={copy(fillCopy("{label}：{value}", { label: labels.complexity, value: "" })).trimEnd()}
          score={analysis.complexityScore}
        />
      )}
      {framework.length > 0 && (
        <View style={styles.block}>
          <Text localize={false} role="heading" style={kit.cardTitle}>
            {labels.grammarFramework}
          </Text>
          <View style={styles.framework}>
            {framework.map(([label, value]) => (
              <View key={label} style={styles.pair}>
                <Text localize={false} style={kit.meta}>
                  {label}
                </Text>
                <Text localize={false} selectable size="sm">
                  {value}
                </Text>
              </View>
            ))}
          </View>
        </View>
      )}
      {!analysis && structuredAnalysisError && (
        <AlertText localize={false}>{labels.summaryUnavailable}</AlertText>
      )}
      {!analysis && !structuredAnalysisError && isAnalyzingStructured && (
        <Text localize={false} role="status" size="sm" tone="muted">
          {labels.generatingSummary}
        </Text>
      )}
    </View>
  );
}

/**
 * Counted from 1 to 10, so that a cell's number can be compared directly with the score.
 */
const cells = Array.from({ length: 10 }, (_, index) => index + 1);

/**
 * Draws the score as ten cells but presents them to a screen reader as a single meter. The visible
 * label is hidden there, since the meter already carries the same words.
 */
function Complexity({ label, score }: { label: string; score: number }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  // Keeps the score within the range that the meter announces: 12 becomes 10 and −1 becomes 0. A
  // fraction is announced as it is but fills a whole cell: 6.2 colours seven cells, and 0 colours
  // none.
  const shown = Math.min(10, Math.max(0, score));
  return (
    <View style={styles.complexity}>
      <Text localize={false} style={kit.meta} aria-hidden>
        {label}
      </Text>
      <View
        accessible
        role="meter"
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={10}
        aria-valuenow={shown}
        style={styles.cells}
      >
        {cells.map((cell) => (
          <View
            key={cell}
            style={[
              styles.cell,
              { backgroundColor: cell <= Math.ceil(shown) ? colors.primary : colors.border },
            ]}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Two pairs need 260 + 24 + 260 = 544 of width to share a row; with less they wrap, and `flexGrow`
 * lets each fill its own.
 */
const styles = StyleSheet.create({
  summary: { gap: 16 },
  sentence: { fontSize: 17, lineHeight: 26 },
  divider: { height: 1 },
  block: { gap: 6 },
  complexity: { flexDirection: "row", alignItems: "center", gap: 8 },
  cells: { flexDirection: "row", flex: 1, maxWidth: 240, gap: 3 },
  cell: { flex: 1, height: 8, borderRadius: 2 },
  framework: { flexDirection: "row", flexWrap: "wrap", columnGap: 24, rowGap: 10 },
  // Two beside each other where the window has room for them.
  pair: { flexGrow: 1, flexBasis: 260, gap: 2 },
});
