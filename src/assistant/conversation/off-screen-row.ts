import type { ViewStyle } from "react-native";

/** A phone lays out only what has changed, however much stands around it. */
export const offScreenRow: ViewStyle | undefined = undefined;
