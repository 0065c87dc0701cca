import type { TextStyle, ViewStyle } from "react-native";

/** Passes over the rows out of sight, which would be laid out again with each word of a reply. */
export const rowOutOfSight = { contentVisibility: "auto", containIntrinsicSize: "auto 400px" } as ViewStyle;

/** Makes a field as high as its text, and leaves it to the frame around it to show the focus. */
export const framedField = { fieldSizing: "content", outlineStyle: "none" } as unknown as TextStyle;
