import "react-native-reanimated";
import "./account-remains";
import { QueryClientProvider } from "@tanstack/react-query";
import * as SplashScreen from "expo-splash-screen";
import { StyleSheet } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { KeyboardProvider } from "react-native-keyboard-controller";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { I18nProvider, storedLanguage } from "@/i18n/i18n-provider";
import { keepOfflinePlace } from "@/library/offline/offline-materials";
import { LearningPreferencesProvider } from "@/preferences/learning-preferences-provider";
import { onProgressSaved } from "@/progress/progress-queue-instance";
import { queryClient } from "@/server/cache/query-client";
import { AppThemeProvider, storedThemePreference } from "@/ui/theme";
import { RootContent } from "./root-content";
import { restoreSessionAhead } from "./session-restore";

// Held until the gate stands; if the system refuses, the app simply starts without it.
SplashScreen.preventAutoHideAsync().catch(() => {});

// Here, because the store of downloads only runs once something uses it.
onProgressSaved((...saved) => keepOfflinePlace(...saved));

// Before the first view is built, or that would show the device's look and language for a moment.
void storedThemePreference.read();
void storedLanguage.read();
restoreSessionAhead();

export function RootLayout() {
  return (
    <GestureHandlerRootView style={styles.root}>
      <QueryClientProvider client={queryClient}>
        <I18nProvider>
          <AppThemeProvider>
            <LearningPreferencesProvider>
              <KeyboardProvider statusBarTranslucent navigationBarTranslucent>
                {/* In a browser the router tells nothing of what a phone's edges cover. */}
                <SafeAreaProvider>
                  <RootContent />
                </SafeAreaProvider>
              </KeyboardProvider>
            </LearningPreferencesProvider>
          </AppThemeProvider>
        </I18nProvider>
      </QueryClientProvider>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });
