import { type Ref, useImperativeHandle, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { LearningLanguage } from "@/model/learning-languages";
import { WordPopover } from "./components/word-popover";
import type { WordLookupSelection } from "./use-word-lookup";

export type { WordLookupSelection } from "./use-word-lookup";

export type WordLookupHandle = {
  open: (selection: WordLookupSelection) => void;
  close: () => void;
};

type WordLookupProps = {
  ref?: Ref<WordLookupHandle>;
  /** Docked at the right edge, in a column that the host keeps free, in place of a card beside the word. */
  inline?: boolean;
  /** Shows the meaning in the sentence alone; the dictionary follows on request. */
  contextFirst?: boolean;
  /** The language of the text. */
  sourceLanguage: string;
  translationLanguage: LearningLanguage;
  /** Told of every opening, and of closing by the host or by the learner. */
  onOpenChange?: (open: boolean) => void;
};

/** The layer that explains a tapped word or phrase. Mount it once, as the last child of the screen. */
export function WordLookup({
  ref,
  inline = false,
  contextFirst = false,
  sourceLanguage,
  translationLanguage,
  onOpenChange,
}: WordLookupProps) {
  const [selection, setSelection] = useState<WordLookupSelection | null>(null);
  const show = (next: WordLookupSelection | null) => {
    setSelection(next);
    onOpenChange?.(next !== null);
  };
  const close = () => show(null);
  useImperativeHandle(ref, () => ({ open: show, close }));
  return (
    <View style={styles.layer}>
      <WordPopover
        selection={selection}
        inline={inline}
        contextFirst={contextFirst}
        sourceLanguage={sourceLanguage}
        translationLanguage={translationLanguage}
        onClose={close}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: "box-none" },
});
