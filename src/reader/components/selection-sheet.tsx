/*
 * Lets the learner trim a selected passage, or swap it for one of its sentences, and then copy,
 * save, ask about or analyse it. Text, sentences and results all live in the ReaderSelectionState
 * that comes in: typing goes to its edit, a tapped sentence to selectCue, and the sheet is drawn
 * again from what comes of it. Copying and asking dismiss the sheet; the two saves leave it open,
 * so their outcome can be read below the list. The analysis runs on the same text, but follows
 * typing with a delay.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { StyleSheet, View } from "react-native";
import { MobileSentenceAnalysis } from "@/dictionary/sentence-analysis";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SheetTextInput } from "@/ui/sheet-text-input";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useTypedText } from "@/ui/use-typed-text";
import { ZavPill } from "@/ui/zav-pill";
import { canSaveSentence } from "../reader-selection";
import type { MobileReaderCue } from "../records/reader-data";
import type { ReaderSelectionState } from "../use-reader-selection";
import { CopySelection } from "./copy-selection";

type SelectionSheetProps = {
  /**
   * The owner of the selection; this sheet keeps no copy of the text, so there is one version to
   * edit, save and analyse.
   */
  state: ReaderSelectionState;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
  onClose: () => void;
};

/** What can be made of a passage: a word or a sentence to keep, a translation, a copy. */
export function SelectionSheet({ state, onAsk, onClose }: SelectionSheetProps) {
  // The two saves have a flag each, so that one that is under way disables its own button and
  // leaves the other one usable.
  const { selection, selectCue, savingWord, savingSentence, outcome } = state;
  const kit = useMobileStyles();
  // The sheet may be asked for while nothing is selected. This return has to stay below the hooks
  // above, which React needs in the same order at every drawing.
  if (!selection) return null;
  const { text, cues, cueKey } = selection;
  // The label gives the reason for the disabled button: the same canSaveSentence check decides
  // both.
  const sentenceLabel = canSaveSentence(selection) ? "保存句子" : "先选择句子";

  // The field and the buttons are header and footer of the list, so that all of it scrolls as one,
  // however many sentences there are. Taps count as handled while the keyboard is up, so a
  // sentence is chosen with the first tap. The hint gives way as soon as there is an outcome, so
  // the two live regions do not speak at once.
  return (
    <MaterialSheet title="选中段落" scrollable share="72%" onClose={onClose}>
      {(dismiss) => (
        <>
          <BottomSheetFlatList
            data={cues}
            keyExtractor={(cue: MobileReaderCue) => cue.key}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.content}
            ListHeaderComponent={
              <View style={styles.part}>
                <Input
                  as={SheetTextInput}
                  multiline
                  disableFullscreenUI
                  value={text}
                  onChangeText={state.edit}
                  placeholder="保留要分析或保存的词、短语或句子"
                  style={styles.field}
                />
                {cues.length > 0 && <Text style={styles.heading}>选择句子</Text>}
              </View>
            }
            renderItem={({ item }: { item: MobileReaderCue }) => (
              <CueRow cue={item} chosen={item.key === cueKey} onPress={() => selectCue(item)} />
            )}
            ListFooterComponent={
              <View style={styles.part}>
                <SideBySide>
                  <CopySelection text={text} onCopied={dismiss} />
                  <Pill
                    label={savingWord ? "保存中" : "加入生词"}
                    disabled={savingWord}
                    onPress={state.saveWord}
                  />
                  {onAsk && <ZavPill onPress={() => dismiss(onAsk)} />}
                  <Pill
                    label={savingSentence ? "保存中" : sentenceLabel}
                    disabled={savingSentence || !canSaveSentence(selection)}
                    onPress={state.saveSentence}
                  />
                </SideBySide>
                <Analysis state={state} text={text} />
                {!outcome && (
                  <Text accessibilityLiveRegion="polite" style={kit.meta}>
                    {selection.hint}
                  </Text>
                )}
              </View>
            }
          />
          {/* Outside of the list, whose end may be out of sight. */}
          {outcome && (
            <Text accessibilityLiveRegion="polite" style={[kit.meta, styles.outcome]}>
              {outcome}
            </Text>
          )}
        </>
      )}
    </MaterialSheet>
  );
}

/**
 * In milliseconds. Without the pause every letter typed would hand a new text to the analysis.
 */
const typingPauseMs = 400;

/** While the learner types, the analysis before stays. Of a sentence that they choose, none but its own is offered. */
function Analysis({ state, text }: { state: ReaderSelectionState; text: string }) {
  const { nativeSubtitleLanguage } = useLearningPreferences();
  const typed = useTypedText(text, typingPauseMs);
  // A chosen sentence arrives complete, so it skips the pause; only text without a cueKey waits
  // for the typed value.
  const settled = state.selection?.cueKey ? text : typed;
  // Blank text, spaces included, gets no analysis at all.
  if (!settled.trim()) return null;
  // The translation in the state belongs to the current text, so it is passed on only once the
  // settled text has caught up. With "He ran home" in the field and "He ran" still settled, the
  // analysis keeps "He ran" and gets null; after the pause both are equal and the translation goes
  // along.
  return (
    <MobileSentenceAnalysis
      text={settled}
      targetLanguage={nativeSubtitleLanguage}
      cachedTranslation={settled === text ? state.translation : null}
    />
  );
}

type CueRowProps = { cue: MobileReaderCue; chosen: boolean; onPress: () => void };

function CueRow({ cue, chosen, onPress }: CueRowProps) {
  const kit = useMobileStyles();
  const { colors, accents } = useThemeColors();
  // Only colours change with the choice. The border is equally wide in both cases, so rows do not
  // move when another sentence is tapped.
  const look = chosen
    ? { borderColor: accents.accentBorder, backgroundColor: accents.accentSurface }
    : { borderColor: colors.border };
  return (
    <PressableView aria-pressed={chosen} onPress={onPress} style={[styles.cue, look]}>
      <Text localize={false} style={styles.sentence}>
        {cue.text}
      </Text>
      {cue.translation && (
        <Text localize={false} style={kit.meta}>
          {cue.translation}
        </Text>
      )}
    </PressableView>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 20, paddingBottom: 20 },
  outcome: { paddingTop: 8, paddingHorizontal: 20 },
  part: { gap: 12, paddingVertical: 4 },
  field: { minHeight: 88, maxHeight: 180, lineHeight: 23 },
  heading: { fontSize: 14, lineHeight: 20, fontWeight: "700" },
  cue: { gap: 4, padding: 12, borderWidth: 1, borderRadius: 12 },
  sentence: { fontSize: 15, lineHeight: 22 },
});
