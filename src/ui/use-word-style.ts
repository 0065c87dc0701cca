import { useWindowDimensions } from "react-native";
import { spacing } from "./kit-styles";
import { adaptiveLayout } from "./layout";

/** How wide a bold letter is beside its size, in words with many wide letters. */
const letterWidth = 0.64;
const smallestShare = 0.5;

type LargeText = { fontSize: number; lineHeight: number };

/** For a word that is learnt: smaller where it would not stand on one line, since phones break it at any letter. */
export function useWordStyle<Style extends LargeText>(text: string, style: Style): Style {
  const { width, fontScale } = useWindowDimensions();
  const room = Math.min(width, adaptiveLayout.formWidth) - 2 * spacing.gutter;
  const longest = Math.max(...text.split(/\s+/).map((word) => word.length));
  const share = room / (longest * letterWidth * style.fontSize * fontScale);
  if (share >= 1) return style;
  const shown = Math.max(smallestShare, share);
  return { ...style, fontSize: style.fontSize * shown, lineHeight: style.lineHeight * shown };
}
