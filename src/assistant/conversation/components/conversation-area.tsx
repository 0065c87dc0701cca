import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { type ReactNode, type Ref, useImperativeHandle, useRef } from "react";
import { ScrollView, type ScrollViewProps, StyleSheet, View, type ViewProps } from "react-native";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/** Holds what scrolls and, below it, the composer. */
export function Conversation({ style, ...rest }: ViewProps) {
  const { colors } = useThemeColors();
  return <View {...rest} style={[styles.fill, { backgroundColor: colors.background }, style]} />;
}

export type ConversationScroller = {
  scrollTo: (options: { y: number; animated: boolean }) => void;
  scrollToEnd: (options: { animated: boolean }) => void;
};

type ConversationContentProps = Omit<ScrollViewProps, "ref"> & {
  ref?: Ref<ConversationScroller>;
  /** In a panel, dragging the messages and dragging the sheet around them must not hinder each other. */
  mode: "panel" | "standalone";
};

export function ConversationContent({ ref, mode, style, ...rest }: ConversationContentProps) {
  const scroller = useRef<ScrollView>(null);
  useImperativeHandle(
    ref,
    () => ({
      scrollTo: (options) => scroller.current?.scrollTo(options),
      scrollToEnd: (options) => scroller.current?.scrollToEnd(options),
    }),
    [],
  );
  // The sheet's scroll view offers the same methods, under a type of its own.
  const Scroller = mode === "panel" ? (BottomSheetScrollView as unknown as typeof ScrollView) : ScrollView;
  return (
    <Scroller keyboardShouldPersistTaps="handled" {...rest} ref={scroller} style={[styles.fill, style]} />
  );
}

export function ConversationEmptyState({ icon, title }: { icon: ReactNode; title: string }) {
  return (
    <View style={styles.empty}>
      {icon}
      <Text style={styles.emptyTitle}>{title}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  empty: { alignItems: "center", gap: 12, paddingVertical: 24 },
  emptyTitle: { fontSize: 17, lineHeight: 24, fontWeight: "500", textAlign: "center" },
});
