import type { TextStyle } from "react-native";

const channels = (color: string) => [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));

/**
 * Android draws a line in the colour of its letters, so they take the colour of the mark. A third of the text's own
 * keeps them legible: yellow on white would not be.
 */
export function underlined(color: string, textColor: string): TextStyle {
  const own = channels(textColor);
  const mixed = channels(color).map((value, index) => Math.round((2 * value + (own[index] ?? 0)) / 3));
  return { textDecorationLine: "underline", color: `rgb(${mixed.join(", ")})` };
}
