import type { TextStyle } from "react-native";

/** A word marked by a line of its own colour. */
export const underlined = (color: string, _textColor: string): TextStyle => ({
  textDecorationLine: "underline",
  textDecorationStyle: "solid",
  textDecorationColor: color,
});
