import type { ReactNode, RefObject } from "react";
import {
  Modal,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { focusControl } from "./focus-control";
import { useSettled } from "./use-settled";

type OverlayProps = {
  /** Stands in the middle unless it is placed. */
  children: ReactNode;
  /** Where the keyboard and the screen reader begin. */
  initialFocus: RefObject<View | null>;
  /** Asked for by Escape, by the system's "back" and by the screen reader's way out. */
  onClose: () => void;
  // Names the layer, read aloud as given.
} & ({ "aria-label": string } | { "aria-labelledby": string });

/** A see-through layer over the whole window. Open as long as it is mounted. */
export function Overlay({ children, initialFocus, onClose, ...name }: OverlayProps) {
  const still = useReducedMotion();
  // What opened it may have been pressed twice, and the second press would answer a question that nobody has read.
  const pointerEvents = useSettled() ? "auto" : "none";
  return (
    <Modal
      {...name}
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      supportedOrientations={["portrait", "landscape"]}
      animationType={still ? "none" : "fade"}
      onRequestClose={onClose}
      onShow={() => focusControl(initialFocus.current)}
    >
      <View onAccessibilityEscape={onClose} style={[styles.window, { pointerEvents }]}>
        {children}
      </View>
    </Modal>
  );
}

type BackdropProps = Omit<PressableProps, "style"> & {
  /** Chinese copy for what a press does. */
  label: string;
  style?: StyleProp<ViewStyle>;
};

/** The rest of the window, as a button that leaves the layer. It comes before what lies upon it. */
export function Backdrop({ label, style, ...rest }: BackdropProps) {
  const copy = useZavCopy();
  return (
    <Pressable role="button" aria-label={copy(label)} {...rest} style={[StyleSheet.absoluteFill, style]} />
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
});
