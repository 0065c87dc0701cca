/*
 * Lays a card over the screen near the point that was tapped. The tap, the window size and the
 * safe-area insets give its position, which is merged into the card's style. A backdrop behind the
 * card closes it on a press or as soon as a finger moves there.
 */
import { type ReactNode, useRef } from "react";
import { ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Backdrop, Overlay } from "@/ui/overlay";
import { useThemeColors } from "@/ui/theme";
import { darkColors } from "@/ui/theme-colors";
import { placeLookupCard } from "../word-lookup-rules";
import { useCloseRequest } from "./close-request";

type FloatingCardProps = {
  word: string;
  /** Where the word was tapped, in the window. */
  tap: { x?: number; y?: number };
  header: ReactNode;
  children: ReactNode;
  onClose: () => void;
};

/** A card beside the tapped word. Whatever the learner does to the text behind it closes it. */
export function FloatingCard({ word, tap, header, children, onClose }: FloatingCardProps) {
  const { colors } = useThemeColors();
  // Worked out anew at each render, so a turned or resized window moves the card.
  const place = placeLookupCard(useWindowDimensions(), tap, useSafeAreaInsets());
  const card = useRef<View>(null);
  // For the overlay's own close requests only; the backdrop calls onClose directly.
  const closeRequest = useCloseRequest(onClose);
  return (
    <Overlay aria-label={word} initialFocus={card} onClose={closeRequest}>
      <Backdrop label="关闭查词" onTouchMove={onClose} onPress={onClose} />
      <View
        ref={card}
        tabIndex={-1}
        style={[styles.card, place, { backgroundColor: colors.card, borderColor: colors.border }]}
      >
        {header}
        <ScrollView
          showsVerticalScrollIndicator={false}
          style={styles.body}
          contentContainerStyle={styles.content}
        >
          {children}
        </ScrollView>
      </View>
    </Overlay>
  );
}

/**
 * The body keeps to its content's height but may shrink, so in a card of limited height it scrolls
 * while the header stays whole. The shadow appends 2e to a colour string: that reads as an alpha
 * of 46/255, about 18%, only while the string is a six-digit hex colour.
 */
const styles = StyleSheet.create({
  card: {
    position: "absolute",
    gap: 10,
    borderWidth: 1,
    borderRadius: 18,
    padding: 14,
    paddingLeft: 16,
    boxShadow: `0 10px 30px ${darkColors.background}2e`,
  },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 10 },
});
