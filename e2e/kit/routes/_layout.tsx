/*
 * Puts the kit's routes inside one set of providers for gestures, language, theme and bottom
 * sheets. The alert host sits beside the stack rather than in a route, so it stays mounted when
 * the route changes.
 */
import "react-native-reanimated";
import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import { Stack } from "expo-router";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { I18nProvider } from "@/i18n/i18n-provider";
import { AlertHost } from "@/ui/alert-host";
import { AppThemeProvider } from "@/ui/theme";

export default function KitLayout() {
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <I18nProvider>
        <AppThemeProvider>
          <BottomSheetModalProvider>
            <Stack screenOptions={{ headerShown: false }} />
            <AlertHost />
          </BottomSheetModalProvider>
        </AppThemeProvider>
      </I18nProvider>
    </GestureHandlerRootView>
  );
}
