import { AccessibilityInfo, type View } from "react-native";

/** Moves the screen reader to a control. */
export function focusControl(control: View | null) {
  if (control) AccessibilityInfo.sendAccessibilityEvent(control, "focus");
}
