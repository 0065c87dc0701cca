import { type RefObject, useEffect } from "react";
import type { View } from "react-native";
import { focusControl } from "./focus-control";

/** Leads the screen reader to what has opened beside the text. */
export function usePanelFocus(panel: RefObject<View | null>, _close: () => void) {
  useEffect(() => focusControl(panel.current), [panel]);
}
