/*
 * Gives the test pages the providers they read from: server cache, language, theme, learning
 * preferences, playback and bottom sheets. The nesting sets who can read whom, since a provider
 * sees only the ones outside it: playback can use the query client and the preferences, but not
 * the reverse. The stack and the alert host are innermost and can reach them all.
 */
import "react-native-reanimated";
import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import { QueryClientProvider } from "@tanstack/react-query";
import { Stack } from "expo-router";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { I18nProvider } from "@/i18n/i18n-provider";
import { LearningPreferencesProvider } from "@/preferences/learning-preferences-provider";
import { AlertHost } from "@/ui/alert-host";
import { AppThemeProvider } from "@/ui/theme";
import { PlaybackProvider } from "../../src/playback/player/playback-provider";
import { queryClient } from "../../src/server/cache/query-client";

/** Pages that only tests open: the kit in all its states, and the look-up layer over a few sentences. */
export default function TestPages() {
  // With flex: 1 the gesture root fills the screen and hands that height down to the stack.
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <QueryClientProvider client={queryClient}>
        <I18nProvider>
          <AppThemeProvider>
            <LearningPreferencesProvider>
              <PlaybackProvider>
                <BottomSheetModalProvider>
                  <Stack screenOptions={{ headerShown: false }} />
                  <AlertHost />
                </BottomSheetModalProvider>
              </PlaybackProvider>
            </LearningPreferencesProvider>
          </AppThemeProvider>
        </I18nProvider>
      </QueryClientProvider>
    </GestureHandlerRootView>
  );
}
