import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import { Stack, useGlobalSearchParams, useSegments } from "expo-router";
import * as SplashScreen from "expo-splash-screen";
import { StatusBar } from "expo-status-bar";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { mobileZavEnabled } from "@/platform/build-flags";
import { PlaybackProvider } from "@/playback/player/playback-provider";
import { acquisitionSourceParam, rememberMobileAcquisitionSource } from "@/server/session/acquisition-source";
import { type AuthStatus, getAuthStatus, subscribeAuthStatus } from "@/server/session/auth-status";
import { AlertHost } from "@/ui/alert-host";
import { BeneathSheets } from "@/ui/beneath-sheets";
import { DataState } from "@/ui/data-state";
import { useAppTheme, useThemeColors } from "@/ui/theme";
import { ScreenBoundary } from "./screen-boundary";
import { useOnboardingRedirect } from "./use-onboarding-redirect";
import { useReviewReminderTaps } from "./use-review-reminder-taps";
import { useSessionRestore } from "./use-session-restore";
import { useSessionRevalidation } from "./use-session-revalidation";
import { useSteering } from "./use-steering";

/** The start-up gate: no screen is mounted before the stored session is settled. */
export function RootContent() {
  const [status, setStatus] = useState<AuthStatus>("checking");
  const segment = (useSegments() as string[])[0];
  const source = useGlobalSearchParams()[acquisitionSourceParam];
  const { colors, dark } = useThemeColors();
  const { isLoading } = useAppTheme();

  // These run in this order after each display; the redirects rely on the status that the steps before them left.
  useOnboardingRedirect(status);
  useEffect(() => {
    const show = () => setStatus(getAuthStatus());
    // The session may be settled by now. The screens wait for this moment all the same: in the first view, which React
    // builds piece by piece, they would take longer.
    show();
    return subscribeAuthStatus(show);
  }, []);
  useEffect(() => {
    if (getAuthStatus() !== "authenticated") rememberMobileAcquisitionSource(source);
  }, [source]);
  const restore = useSessionRestore(status);
  useSessionRevalidation(status);
  useSteering(status, segment);
  useEffect(() => {
    if (!isLoading) return SplashScreen.hide();
    // A learner who chose the dark look must not see the light one first; but a silent store must not stop the start.
    const timer = setTimeout(() => SplashScreen.hide(), 1000);
    return () => clearTimeout(timer);
  }, [isLoading]);
  useReviewReminderTaps(status);

  if (status === "checking")
    return (
      <View style={[styles.startup, { backgroundColor: colors.background }]}>
        <DataState
          loading={!restore.failed}
          skeleton="card"
          title={restore.failed ? "无法恢复登录" : "正在恢复登录…"}
          detail="请确认设备已解锁且网络可用。"
          onRetry={restore.retry}
        />
      </View>
    );

  const signedOut = status === "unauthenticated";
  const statusBarStyle = dark ? "light" : "dark";
  return (
    // The key gives every account a fresh player, sheet host and stack: no screen outlives its session.
    <PlaybackProvider key={status}>
      <BottomSheetModalProvider>
        <BeneathSheets>
          <Stack
            // An iPhone asks the screen in front how the clock is to look, Android the app.
            screenOptions={{ headerShown: false, statusBarStyle }}
            // Until the steering has replaced the route, the stack may still hold a screen of the other status.
            screenLayout={({ children, route }) =>
              signedOut === (route.name === "login") ? <ScreenBoundary>{children}</ScreenBoundary> : <View />
            }
          >
            <Stack.Protected guard={mobileZavEnabled}>
              <Stack.Screen name="zav" />
              <Stack.Screen name="settings-zav" />
              <Stack.Screen name="settings-zav-memory" />
            </Stack.Protected>
          </Stack>
        </BeneathSheets>
        <AlertHost />
        <StatusBar style={statusBarStyle} />
      </BottomSheetModalProvider>
    </PlaybackProvider>
  );
}

const styles = StyleSheet.create({
  startup: { flex: 1, justifyContent: "center", paddingHorizontal: 22 },
});
