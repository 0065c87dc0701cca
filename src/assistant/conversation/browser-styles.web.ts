import type { TextStyle, ViewStyle } from "react-native";

/** Passes over the rows out of sight, which would be laid out again with each word of a reply. */
export const rowOutOfSight = { contentVisibility: "auto", containIntrinsicSize: "auto 400px" } as ViewStyle;

/** Makes a field as high as its text. */
export const growingField = { fieldSizing: "content" } as TextStyle;
