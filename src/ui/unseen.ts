import type { ViewStyle } from "react-native";

/** For what stays in its place while it is neither seen nor touched. */
export const unseen: ViewStyle = { opacity: 0, pointerEvents: "none" };
