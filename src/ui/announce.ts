import { AccessibilityInfo } from "react-native";

/**
 * Has a screen reader say what is new on the screen. iPhones know no live regions, and Android reads none that comes
 * together with its text.
 */
export function announce(text: string) {
  // After what is being said, such as the name of the button that was pressed.
  if (text) AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
}
