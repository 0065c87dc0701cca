import { Tabs } from "expo-router";
import { useWindowDimensions } from "react-native";
import { adaptiveLayout } from "@/ui/layout";
import { MobileTabBar } from "./mobile-tab-bar";
import { ScreenBoundary } from "./screen-boundary";

export function TabLayout() {
  const sidebar = useWindowDimensions().width >= adaptiveLayout.navigationBreakpoint;
  return (
    <Tabs
      screenOptions={{ headerShown: false, tabBarPosition: sidebar ? "left" : "bottom" }}
      screenLayout={({ children }) => <ScreenBoundary>{children}</ScreenBoundary>}
      tabBar={({ navigation, state }) => (
        <MobileTabBar navigation={navigation} state={state} sidebar={sidebar} />
      )}
    >
      <Tabs.Screen name="index" />
      <Tabs.Screen name="library" />
      <Tabs.Screen name="learn" />
      <Tabs.Screen name="mine" />
    </Tabs>
  );
}
