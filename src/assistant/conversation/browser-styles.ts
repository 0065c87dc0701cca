import type { TextStyle, ViewStyle } from "react-native";

// What a browser has to be told, and a phone does by itself.

export const rowOutOfSight: ViewStyle | undefined = undefined;
export const framedField: TextStyle | undefined = undefined;
