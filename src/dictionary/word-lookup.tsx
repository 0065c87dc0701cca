import { type ReactNode, type Ref, useImperativeHandle, useState } from "react";
import { StyleSheet, View } from "react-native";
import type { LearningLanguage } from "@/model/learning-languages";
import type { LearningSource } from "@/model/learning-sources";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { WordPopover } from "./components/word-popover";
import { LookUpContext } from "./use-look-up";
import type { WordLookupSelection } from "./use-word-lookup";

export type { WordLookupSelection } from "./use-word-lookup";

export type WordLookupHandle = {
  open: (selection: WordLookupSelection) => void;
  close: () => void;
};

type WordLookupProps = {
  /** The screen, whose text opens the layer with `useLookUp`. */
  children?: ReactNode;
  /** For what the screen itself opens or closes. */
  ref?: Ref<WordLookupHandle>;
  /** Docked at the right edge, in a column that the host keeps free, in place of a card beside the word. */
  inline?: boolean;
  /** Shows the meaning in the sentence alone; the dictionary follows on request. */
  contextFirst?: boolean;
  /** The episode or document that the screen shows. Its words add only their place in it. */
  source?: LearningSource;
  /** The language of the text. */
  sourceLanguage: string;
  translationLanguage: LearningLanguage;
  /** Told of every opening, and of closing by the host or by the learner. */
  onOpenChange?: (open: boolean) => void;
};

/** The layer that explains a tapped word or phrase, over the screen that it is put around. */
export function WordLookup({
  children,
  ref,
  inline = false,
  contextFirst = false,
  source,
  sourceLanguage,
  translationLanguage,
  onOpenChange,
}: WordLookupProps) {
  const [selection, setSelection] = useState<WordLookupSelection | null>(null);
  const show = (next: WordLookupSelection | null) => {
    setSelection(next);
    onOpenChange?.(next !== null);
  };
  const handle = useStableFunctions<WordLookupHandle>({
    open: (next) => show({ ...next, source: { ...source, ...next.source } }),
    close: () => show(null),
  });
  useImperativeHandle(ref, () => handle, [handle]);
  return (
    <>
      <LookUpContext value={handle.open}>{children}</LookUpContext>
      <View style={styles.layer}>
        <WordPopover
          selection={selection}
          inline={inline}
          contextFirst={contextFirst}
          sourceLanguage={sourceLanguage}
          translationLanguage={translationLanguage}
          onClose={handle.close}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: "box-none" },
});
