import { useWindowDimensions } from "react-native";

/**
 * The room a header leaves for window controls drawn over the app. No window has them today; the hook
 * follows the window's size because that is when such controls come and go.
 */
export function useIosWindowControlsInset() {
  useWindowDimensions();
  return 0;
}
