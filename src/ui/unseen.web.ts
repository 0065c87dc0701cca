import type { ViewStyle } from "react-native";

/** The browser's keyboard still reaches what is merely transparent. */
export const unseen = { visibility: "hidden", pointerEvents: "none" } as ViewStyle;
