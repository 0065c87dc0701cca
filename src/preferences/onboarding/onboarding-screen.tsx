import { type Href, useRoute, useRouter } from "expo-router";
import { WordLookup } from "@/dictionary/word-lookup";
import { useOnboardingSession } from "@/server/session/use-onboarding-session";
import { DataState } from "@/ui/data-state";
import { Page } from "@/ui/page";
import { useLearningPreferences } from "../learning-preferences-context";
import { safeOnboardingReturnTo } from "../onboarding-return";
import { OnboardingFlow } from "./components/onboarding-flow";

/** Leads a learner through the learning setup, or past it, and on to where they wanted to go. */
export function OnboardingScreen() {
  const router = useRouter();
  // The router's own accessors decode a parameter twice, which would cut a search for "R&B" short.
  const params = useRoute().params as { returnTo?: unknown } | undefined;
  const session = useOnboardingSession();
  const { nativeSubtitleLanguage } = useLearningPreferences();
  const userId = session.data?.user.id;
  if (userId) {
    // The screen may still be there, below this one: to open it anew would let it stand twice.
    const leave = () => router.dismissTo(safeOnboardingReturnTo(params?.returnTo) as Href);
    return (
      <WordLookup sourceLanguage="en" translationLanguage={nativeSubtitleLanguage}>
        <OnboardingFlow key={userId} userId={userId} leave={leave} />
      </WordLookup>
    );
  }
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
