/*
 * Opens a translation or an analysis of one fixed sentence. Both get the same text, target
 * language and cached translation, and one state decides which of them is mounted. The translation
 * can lead straight to the analysis.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { MobileSentenceAnalysis } from "@/dictionary/sentence-analysis";
import { MobileSentenceTranslationPreview } from "@/dictionary/sentence-translation-preview";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { MaterialSheet } from "@/ui/material-sheet";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

const text = "In the evening the clouds break up, and the sea turns gold.";

/** A subtitle to translate and analyse. `?translation=` is what its track has to say. */
export default function Sentence() {
  const { translation } = useLocalSearchParams<{ translation?: string }>();
  const { nativeSubtitleLanguage } = useLearningPreferences();
  // Holds one name at a time, so going from translation to analysis swaps them in one update
  // without `close` in between.
  const [open, setOpen] = useState<"translation" | "analysis">();
  // `cachedTranslation` is undefined when the address has no translation.
  const sentence = { text, targetLanguage: nativeSubtitleLanguage, cachedTranslation: translation };
  const close = () => setOpen(undefined);
  // Inside the sheet the scroll view must be the one from the bottom sheet library, which shares
  // the drag gesture with the sheet.
  return (
    <Page>
      <Text localize={false}>{text}</Text>
      <Pill label="翻译这一句" onPress={() => setOpen("translation")} />
      <Pill label="解析这一句" onPress={() => setOpen("analysis")} />
      {open === "translation" && (
        <MobileSentenceTranslationPreview
          {...sentence}
          onClose={close}
          onShowAnalysis={() => setOpen("analysis")}
        />
      )}
      {open === "analysis" && (
        <MaterialSheet title="完整释义" scrollable onClose={close}>
          {() => (
            <BottomSheetScrollView contentContainerStyle={{ paddingHorizontal: 20 }}>
              <MobileSentenceAnalysis {...sentence} />
            </BottomSheetScrollView>
          )}
        </MaterialSheet>
      )}
    </Page>
  );
}
