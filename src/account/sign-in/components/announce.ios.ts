import { AccessibilityInfo } from "react-native";

/** iOS knows no live regions. */
export const announce = (text: string) => AccessibilityInfo.announceForAccessibility(text);
