/*
 * Shows a looked-up word in a panel fixed to the right edge, with the caller's header held still
 * above a scrolling body. The ref and the close callback go to the focus hook, which keeps
 * keyboard handling out of the layout.
 */
import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { adaptiveLayout } from "@/ui/layout";
import { useThemeColors } from "@/ui/theme";
import type { LookupFrameProps } from "./floating-card";
import { usePanelFocus } from "./keyboard";

/** A column at the right edge; the text beside it stays in use. */
export function DockedPanel({ word, header, children, onClose }: LookupFrameProps) {
  const { colors } = useThemeColors();
  // The insets become the absolute top and bottom offsets: the panel's height follows from them,
  // so none is set.
  const { top, bottom } = useSafeAreaInsets();
  const panel = useRef<View>(null);
  // Takes the ref rather than the node, which doesn't exist until the first commit.
  usePanelFocus(panel, onClose);
  return (
    <View
      ref={panel}
      role="region"
      aria-label={word}
      tabIndex={-1}
      style={[styles.panel, { top, bottom, backgroundColor: colors.card, borderColor: colors.border }]}
    >
      {header}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: "absolute",
    right: 0,
    width: adaptiveLayout.sidebarWidth,
    gap: 12,
    borderLeftWidth: StyleSheet.hairlineWidth,
    padding: 20,
    paddingBottom: 0,
  },
  content: { gap: 10, paddingBottom: 20 },
});
