import type { ViewStyle } from "react-native";

/** Lets a browser pass over the rows out of sight, which it would lay out again with each word of a reply. */
export const offScreenRow = { contentVisibility: "auto", containIntrinsicSize: "auto 400px" } as ViewStyle;
