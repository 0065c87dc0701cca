import { BottomTabBarHeightContext } from "expo-router/js-tabs";
import { useContext } from "react";

/** How high the tab bar below the page is; 0 where the page itself reaches the lower edge of the screen. */
export const useBarBelow = () => useContext(BottomTabBarHeightContext) ?? 0;

/** For what covers the tab bar, although it belongs to a page above it. */
export const BarBelow = BottomTabBarHeightContext;
