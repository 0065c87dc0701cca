import { type ReactNode, useRef, useState } from "react";
import { ScrollView, StyleSheet, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { adaptiveLayout } from "./layout";
import { usePanelFocus } from "./panel-focus";
import { useThemeColors } from "./theme";

const { sidebarWidth, paneGap } = adaptiveLayout;
const room: ViewStyle = { paddingRight: sidebarWidth + paneGap };

/**
 * Lets one guest at a time stand at the right edge of a screen: a new one sends the other away, also where the
 * window is too narrow for a pane and guests lie over the text. `close` says how each of them is sent away, and
 * `reportsTo` makes the function that a guest tells of its opening and closing. `room` is what the screen keeps free.
 */
export function useSidePane<Guest extends string>(wide: boolean, close: Record<Guest, () => void>) {
  const [guest, setGuest] = useState<Guest>();
  const reportsTo = (name: Guest) => (open: boolean) => {
    if (open && guest !== undefined && guest !== name) close[guest]();
    // Who was sent away may report it after the other has come.
    setGuest((current) => (open ? name : current === name ? undefined : current));
  };
  return { guest, reportsTo, room: wide && guest !== undefined && room };
}

type SidePaneProps = {
  /** Names the pane, read aloud as given. */
  label: string;
  /** Stays above what scrolls. */
  header: ReactNode;
  children: ReactNode;
  onClose: () => void;
};

/** A column at the right edge; the text beside it stays in use. */
export function SidePane({ label, header, children, onClose }: SidePaneProps) {
  const { colors } = useThemeColors();
  const { top, right, bottom } = useSafeAreaInsets();
  const pane = useRef<View>(null);
  usePanelFocus(pane, onClose);
  return (
    <View
      ref={pane}
      role="region"
      aria-label={label}
      tabIndex={-1}
      style={[
        styles.pane,
        { top, bottom, width: sidebarWidth + right, paddingRight: 20 + right },
        { backgroundColor: colors.card, borderColor: colors.border },
      ]}
    >
      {header}
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  pane: {
    position: "absolute",
    right: 0,
    // A small phone is narrower than a pane.
    maxWidth: "100%",
    gap: 12,
    borderLeftWidth: StyleSheet.hairlineWidth,
    padding: 20,
    paddingBottom: 0,
  },
  content: { gap: 10, paddingBottom: 20 },
});
