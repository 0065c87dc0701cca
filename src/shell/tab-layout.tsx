/*
 * Lays out the four tabs with a custom bar, on the left in wide windows and at the bottom in
 * narrow ones. The single flag `sidebar` sets the bar's position, its form and the inset that the
 * screens lose, so these three cannot disagree.
 */
import { Tabs } from "expo-router";
import type { ReactNode } from "react";
import { useWindowDimensions } from "react-native";
import { SafeAreaInsetsContext, useSafeAreaInsets } from "react-native-safe-area-context";
import { adaptiveLayout } from "@/ui/layout";
import { MobileTabBar } from "./mobile-tab-bar";
import { ScreenBoundary } from "./screen-boundary";

export function TabLayout() {
  // The hook renders again when the window changes, so turning the device can move the bar. A
  // width equal to the breakpoint already gets the sidebar.
  const sidebar = useWindowDimensions().width >= adaptiveLayout.navigationBreakpoint;
  return (
    <Tabs
      screenOptions={{ headerShown: false, tabBarPosition: sidebar ? "left" : "bottom" }}
      screenLayout={({ children }) => (
        <BesideTabs sidebar={sidebar}>
          <ScreenBoundary>{children}</ScreenBoundary>
        </BesideTabs>
      )}
      tabBar={({ navigateToTab, state }) => (
        <MobileTabBar navigateToTab={navigateToTab} state={state} sidebar={sidebar} />
      )}
    >
      <Tabs.Screen name="index" />
      <Tabs.Screen name="library" />
      <Tabs.Screen name="learn" />
      <Tabs.Screen name="mine" />
    </Tabs>
  );
}

/** At the edge where the tabs are, they keep clear of the phone's own bar and camera: the screen must not do it again. */
function BesideTabs({ sidebar, children }: { sidebar: boolean; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  // With insets of 44 on the left and 21 at the bottom, screens beside the sidebar see 0 and 21,
  // and those above the bottom bar 44 and 0. Top and right pass unchanged.
  const left = sidebar ? 0 : insets.left;
  const bottom = sidebar ? insets.bottom : 0;
  return <SafeAreaInsetsContext value={{ ...insets, left, bottom }}>{children}</SafeAreaInsetsContext>;
}
