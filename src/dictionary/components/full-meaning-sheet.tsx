import { BottomSheetModal, BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { type ReactNode, useEffect, useRef } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { adaptiveLayout } from "@/ui/layout";
import { SheetBackdrop, SheetBackground, SheetHandle } from "@/ui/material-sheet";
import { useSheetRequests } from "@/ui/sheet-requests";
import type { WordLookupState } from "../use-word-lookup";
import { LookupHeader } from "./lookup-header";

type FullMeaningSheetProps = {
  word: string;
  lookup: WordLookupState;
  /** The sheet has closed: the owner unmounts it. */
  onClose: () => void;
  children: ReactNode;
};

/** All that is known about a word, over the lower part of the screen. */
export function FullMeaningSheet({ onClose, ...content }: FullMeaningSheetProps) {
  const { width } = useWindowDimensions();
  const sheet = useRef<BottomSheetModal>(null);
  useEffect(() => {
    const frame = requestAnimationFrame(() => sheet.current?.present());
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <BottomSheetModal
      ref={sheet}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      snapPoints={["72%"]}
      enableDynamicSizing={false}
      enablePanDownToClose
      onDismiss={onClose}
      backdropComponent={SheetBackdrop}
      handleComponent={SheetHandle}
      backgroundComponent={SheetBackground}
      style={{ marginHorizontal: Math.max(0, (width - adaptiveLayout.formWidth) / 2) }}
    >
      <SheetContent {...content} onClose={() => sheet.current?.dismiss()} />
    </BottomSheetModal>
  );
}

function SheetContent({ word, lookup, onClose, children }: FullMeaningSheetProps) {
  const { bottom } = useSafeAreaInsets();
  const content = useRef<View>(null);
  useSheetRequests(content, onClose);
  return (
    <View ref={content} role="dialog" aria-modal aria-label={word} tabIndex={-1} style={styles.sheet}>
      <LookupHeader word={word} lookup={lookup} closeLabel="关闭面板" onClose={onClose} />
      <BottomSheetScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: Math.max(20, bottom) }]}
      >
        {children}
      </BottomSheetScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: { flex: 1, gap: 12, paddingHorizontal: 20 },
  content: { gap: 10 },
});
