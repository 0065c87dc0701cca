/*
 * Draws a sheet for the sentence chosen in `actions`: its text, buttons that save a word or the
 * sentence, the analysis, and a line that tells how the last action went. The component keeps no
 * state of its own. What is chosen, what is being saved and the status come in through `actions`,
 * and each press hands the chosen line back to it.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { StyleSheet } from "react-native";
import { MobileSentenceAnalysis } from "@/dictionary/sentence-analysis";
import type { LearningLanguage } from "@/model/learning-languages";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { hasFailed, sentenceStatusTexts } from "../sentence-status";
import type { SentenceActionsState } from "../use-sentence-actions";

type AnalysisSheetProps = {
  actions: SentenceActionsState;
  targetLanguage: LearningLanguage;
  onClose: () => void;
};

/** All there is to say about the chosen line, and the ways to keep it. */
export function AnalysisSheet({ actions, targetLanguage, onClose }: AnalysisSheetProps) {
  const kit = useMobileStyles();
  const { danger } = useThemeColors();
  // The two savings have a flag each, so while a word is being saved its button is disabled and
  // the sentence can still be kept, and the other way round.
  const { chosen, status, addWord, addingWord, saveSentence, savingSentence } = actions;
  // With no line chosen there is no sheet at all. This must stay below the hooks, since React
  // needs the same hooks in the same order on every render.
  if (!chosen) return null;
  return (
    <MaterialSheet title="完整释义" scrollable share="55%" onClose={onClose}>
      {() => (
        <BottomSheetScrollView contentContainerStyle={styles.content}>
          <Text selectable localize={false} accessibilityLanguage="en" style={styles.sentence}>
            {chosen.text}
          </Text>
          <SideBySide>
            <Pill
              label={addingWord ? "保存中" : "加入生词"}
              disabled={addingWord}
              onPress={() => addWord(chosen)}
            />
            <Pill
              label={savingSentence ? "保存中" : "保存句子"}
              disabled={savingSentence}
              onPress={() => saveSentence(chosen)}
            />
          </SideBySide>
          <MobileSentenceAnalysis
            text={chosen.text}
            targetLanguage={targetLanguage}
            cachedTranslation={chosen.translation}
          />
          <Text accessibilityLiveRegion="polite" style={[kit.meta, hasFailed(status) && { color: danger }]}>
            {sentenceStatusTexts[status]}
          </Text>
        </BottomSheetScrollView>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingHorizontal: 20, paddingBottom: 12 },
  sentence: { fontSize: 17, lineHeight: 27, fontWeight: "600" },
});
