import { BottomTabBarHeightContext } from "expo-router/js-tabs";
import { useContext } from "react";
import { useSafeAreaInsets } from "react-native-safe-area-context";

/** How high the tab bar below the page is; 0 where the page itself reaches the lower edge of the screen. */
export const useBarBelow = () => useContext(BottomTabBarHeightContext) ?? 0;

/** For what covers the tab bar, although it belongs to a page above it. */
export const BarBelow = BottomTabBarHeightContext;

/** The room below the last line of a page that scrolls. The phone's own bar must not lie over that line. */
export const usePageEnd = () => 28 + useSafeAreaInsets().bottom;
