/*
 * Puts the full meaning of a word into a bottom sheet, under the same header that the smaller
 * frames use. The close button asks the sheet to close, and the owner's callback goes to the sheet
 * rather than to the button.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { MaterialSheet } from "@/ui/material-sheet";
import type { WordLookupState } from "../use-word-lookup";
import { LookupHeader } from "./lookup-header";

type FullMeaningSheetProps = {
  word: string;
  /**
   * Read by the header alone; the body arrives ready-made as children.
   */
  lookup: WordLookupState;
  /** The sheet has closed: the owner unmounts it. */
  onClose: () => void;
  children: ReactNode;
};

/** All that is known about a word, over the lower part of the screen. */
export const FullMeaningSheet = ({ word, lookup, onClose, children }: FullMeaningSheetProps) => (
  <MaterialSheet
    scrollable
    share="72%"
    title={word}
    localize={false}
    header={(close) => (
      <View style={styles.header}>
        <LookupHeader word={word} lookup={lookup} closeLabel="关闭面板" onClose={close} />
      </View>
    )}
    onClose={onClose}
  >
    {() => (
      <BottomSheetScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        {children}
      </BottomSheetScrollView>
    )}
  </MaterialSheet>
);

/**
 * Header and content share the 20-point side padding, so their edges line up while only the
 * content scrolls.
 */
const styles = StyleSheet.create({
  header: { paddingHorizontal: 20, paddingBottom: 12 },
  content: { gap: 10, paddingHorizontal: 20, paddingBottom: 20 },
});
