import { useWindowDimensions } from "react-native";

/**
 * The room a header leaves for window controls drawn over the app. Those of an iPad's windows have a strip of their own
 * (`modules/ios-project/plugins.js`), so none is needed; the hook follows the window's size because that is when such
 * controls come and go.
 */
export function useIosWindowControlsInset() {
  useWindowDimensions();
  return 0;
}
