/*
 * Waits for the session, then shows the onboarding page to the signed-in learner and offers a way
 * to put the setup off. The outer component works out where leaving leads and hands it down as a
 * callback; the inner one decides whether the server must hear of it first. Preferences and
 * deferral are used only below the session check, so neither hook runs without a user.
 */
import { Image } from "expo-image";
import { type Href, useRoute, useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import {
  useDeferOnboardingMutation,
  useMobileLearningPreferencesQuery,
} from "@/server/data/learning-preferences";
import { useOnboardingSession } from "@/server/session/use-onboarding-session";
import { failureText } from "@/server/transport/failure-text";
import { Button, ButtonText } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Text } from "@/ui/text";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import logo from "../../assets/icon.png";
import { safeOnboardingReturnTo } from "./onboarding-return";

export function OnboardingScreen() {
  const router = useRouter();
  // The router's own accessors decode a parameter twice, which would cut a search for "R&B" short.
  const params = useRoute().params as { returnTo?: unknown } | undefined;
  const session = useOnboardingSession();
  const userId = session.data?.user.id;
  if (userId) {
    // Replaces the current route, so that going back does not open onboarding again. The parameter
    // may be missing or a list; both end at "/".
    const leave = () => router.replace(safeOnboardingReturnTo(params?.returnTo) as Href);
    // The key gives another account a fresh flow, without the deferral state of the one before.
    return <OnboardingFlow key={userId} leave={leave} />;
  }
  // Three cases meet here: a pending session shows the skeleton, a failed one can be retried, and
  // one without a user gets the request to sign in.
  return (
    <Page>
      <DataState
        loading={session.isPending}
        skeleton="form"
        title={session.isPending ? "正在加载…" : "请先登录"}
        onRetry={session.isError ? session.refetch : undefined}
      />
    </Page>
  );
}

/** Leads a new learner through the learning setup, or past it. */
function OnboardingFlow({ leave }: { leave: () => void }) {
  const styles = useMobileStyles();
  const preferences = useMobileLearningPreferencesQuery();
  const deferral = useDeferOnboardingMutation();

  // With a pending setup the learner leaves only after the deferral has succeeded; if it fails,
  // the page stays and shows the alert. If the preferences could not be loaded, the status is
  // unknown and the learner leaves at once, so a failed load holds nobody here.
  function setUpLater() {
    // Only a pending setup would bring the learner back here.
    if (preferences.data?.onboardingStatus === "pending") deferral.mutate(undefined, { onSuccess: leave });
    else leave();
  }

  // The inset hook is called inside this JSX, so an early return placed above would change the
  // order of hooks between renders.
  return (
    <Page
      maxWidth={adaptiveLayout.formWidth}
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
    >
      <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
        <Image source={logo} style={layout.logo} accessibilityLabel="Brimvex" />
        <Button
          variant="ghost"
          size="sm"
          // Before the first answer nobody knows whether leaving needs the server's word.
          disabled={deferral.isPending || preferences.isLoading}
          onPress={setUpLater}
        >
          <ButtonText variant="ghost">稍后设置</ButtonText>
        </Button>
      </View>
      {preferences.isError && (
        <DataState
          title="学习资料加载失败"
          detail={failureText(preferences.error)}
          onRetry={preferences.refetch}
        />
      )}
      {preferences.isSuccess && <DataState title="此页面尚未开放" />}
      {preferences.isPending && <DataState loading skeleton="form" title="正在加载…" />}
      {deferral.isError && (
        <Text accessibilityRole="alert" style={styles.meta}>
          没有保存成功，请重试。
        </Text>
      )}
    </Page>
  );
}

const layout = StyleSheet.create({ logo: { width: 36, height: 36, borderRadius: 10 } });
