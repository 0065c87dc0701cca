/*
 * Runs the onboarding from three sources: the progress on the server, the saved preferences and a
 * draft kept on the device. The phase in the progress picks the step; an answer goes up through
 * send, and the flow leaves once the returned phase is "complete". Putting the setup off is the
 * other way out. The two share one busy flag, so that neither starts while the other is under way,
 * and each clears the other's error before it begins.
 */
import { Image } from "expo-image";
import { useEffect, useRef } from "react";
import { useTranslation } from "react-i18next";
import { type ScrollView, StyleSheet, View } from "react-native";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import { draftFromLearningPreferences, type OnboardingDraft } from "@/model/onboarding-draft";
import { useStore } from "@/platform/use-store";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import {
  useDeferOnboardingMutation,
  useMobileLearningPreferencesQuery,
} from "@/server/data/learning-preferences";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Text } from "@/ui/text";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import logo from "../../../../assets/icon.png";
import type { OnboardingProgress } from "../onboarding-progress";
import { type OnboardingAction, useAdvanceOnboarding, useOnboardingProgress } from "../queries";
import { storedDraft } from "../stored-draft";
import { PlacementStep } from "./placement-step";
import { ProfileStep } from "./profile-step";

/** Shows the step that the server names, and sends it the learner's answers one at a time. */
export function OnboardingFlow({ userId, leave }: { userId: string; leave: () => void }) {
  const progress = useOnboardingProgress(userId);
  const preferences = useMobileLearningPreferencesQuery();
  // Read from the device and not there at once; isReading holds the first step back until it is
  // known.
  const draft = useStore(storedDraft(userId));
  const advance = useAdvanceOnboarding(userId);
  const deferral = useDeferOnboardingMutation();
  const busy = advance.isPending || deferral.isPending;
  const pending = preferences.data?.onboardingStatus === "pending";
  useStudyRefresh(progress.refetch);

  // Both values are undefined until the progress has loaded. They serve the effect below, which
  // runs again only when one of them changes, not after each refresh.
  const { phase } = progress.data?.state ?? {};
  const passageId = progress.data?.passage?.id;
  const page = useRef<ScrollView>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new step and each new text begins at its top
  useEffect(() => page.current?.scrollTo({ y: 0, animated: false }), [phase, passageId]);

  // Drops an answer while another or a deferral is still on its way. The progress that the learner
  // was looking at goes along with the action.
  function send(action: OnboardingAction) {
    if (busy || !progress.data) return;
    deferral.reset();
    // Judges by the state that came back with this answer: progress.data in this closure is still
    // the one from before it.
    const onSuccess = ({ state }: OnboardingProgress) => state.phase === "complete" && leave();
    advance.mutate({ progress: progress.data, action }, { onSuccess });
  }

  // A deferral that fails keeps the learner here with the alert. When the preferences could not be
  // loaded, pending is false and leaving needs no request.
  function setUpLater() {
    advance.reset();
    // Only a pending setup would bring the learner back here.
    if (pending) deferral.mutate(undefined, { onSuccess: leave });
    else leave();
  }

  // Before the first answers nobody knows whether leaving needs the server's word.
  const undecided = preferences.isLoading || (pending && progress.isLoading);
  // A step that is on the screen stays there when a refresh fails: it holds answers that were not sent yet.
  const error = (!progress.data && progress.error) || (!preferences.data && preferences.error);
  // Waits for the draft as well, since the first answers of a step are worked out from it. Showing
  // the step earlier would start it without what the device has kept.
  const ready = progress.data && preferences.data && !draft.isReading;
  // The first NotSaved belongs to the deferral and stands by the header's button, the second to an
  // answer and stands below the step.
  return (
    <Page ref={page} maxWidth={adaptiveLayout.formWidth}>
      <FlowHeader disabled={busy || undecided} onLeave={setUpLater} />
      {deferral.isError && <NotSaved />}
      {error ? (
        <DataState
          title="学习资料加载失败"
          detail={failureText(error)}
          onRetry={() => Promise.all([progress.refetch(), preferences.refetch()])}
        />
      ) : ready ? (
        <Step
          progress={progress.data}
          preferences={preferences.data}
          draft={draft.value}
          userId={userId}
          busy={busy}
          send={send}
          leave={leave}
        />
      ) : (
        <DataState loading skeleton="form" title="正在加载…" />
      )}
      {advance.isError && <NotSaved />}
    </Page>
  );
}

/** Stands beside the button that was pressed: a step may be longer than the window. */
const NotSaved = () => <AlertText>没有保存成功，请重试。</AlertText>;

function FlowHeader({ disabled, onLeave }: { disabled: boolean; onLeave: () => void }) {
  const kit = useMobileStyles();
  return (
    <View style={[kit.header, { marginTop: useIosWindowControlsInset() }]}>
      <Image source={logo} style={styles.logo} accessibilityLabel="Brimvex" />
      <Button variant="ghost" size="sm" disabled={disabled} onPress={onLeave} style={styles.later}>
        <ButtonText variant="ghost">稍后设置</ButtonText>
      </Button>
    </View>
  );
}

type StepProps = {
  progress: OnboardingProgress;
  preferences: LearningPreferencesSnapshot;
  /**
   * Undefined when the device holds no draft for this account.
   */
  draft: OnboardingDraft | undefined;
  userId: string;
  busy: boolean;
  send: (action: OnboardingAction) => void;
  leave: () => void;
};

/** What the server has saved; answers kept on the device stand in while it has none. */
function initialAnswers({ progress, preferences, draft }: StepProps) {
  // Holds in two cases: no progress was saved yet, at revision 0, or the learner is at the time
  // step and has not answered the daily minutes.
  const unanswered =
    progress.revision === 0 || (progress.state.phase === "time" && !preferences.dailyLearningMinutesAnswered);
  // The draft comes last and wins over the server's answers, but only for the keys it has. If the
  // server lacks the minutes and the draft says 20, the step starts with 20. Once unanswered is
  // false, the spread adds nothing and the draft is ignored.
  return { ...draftFromLearningPreferences(preferences), ...(unanswered && draft) };
}

/**
 * Sends the phases "interests" and "time" to the profile questions and the others to the
 * placement.
 */
function Step(props: StepProps) {
  const { progress, preferences, draft } = props;
  const { phase, assessment } = progress.state;
  const profile = phase === "interests" || phase === "time";
  // The keys make a new phase start with fresh state, although "interests" and "time" use the same
  // component. In the placement a new vocabulary level does so too, even within one phase.
  return (
    <>
      <StepTitle phase={phase} />
      {profile ? (
        <ProfileStep
          key={phase}
          phase={phase}
          initial={initialAnswers(props)}
          options={preferences}
          busy={props.busy}
          send={props.send}
        />
      ) : (
        <PlacementStep
          key={`${phase} ${assessment?.vocabularyLevel}`}
          legacyLevel={draft?.currentCefrLevel}
          {...props}
        />
      )}
    </>
  );
}

function StepTitle({ phase }: { phase: string }) {
  const { t } = useTranslation();
  const kit = useMobileStyles();
  // Stands after the hooks, so that reaching "complete" does not change their number.
  if (phase === "complete") return null;
  // Phases other than "interests" and "time" belong to step 3, so the count stands still while the
  // placement goes through its own phases.
  const step = phase === "interests" ? 1 : phase === "time" ? 2 : 3;
  // Steps count from 1 and the list from 0: "time" is step 2 and takes the title at index 1.
  const title = ["你的学习目标", "设置每日学习计划", "找到适合你的学习水平"][step - 1];
  return (
    <View style={styles.heading}>
      <Text localize={false} style={kit.meta}>
        {t("learningProfile.step", { step, total: 3 })}
      </Text>
      <Text accessibilityRole="header" style={kit.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  logo: { width: 36, height: 36, borderRadius: 10 },
  /** Puts the words themselves on the content's edge. */
  later: { marginRight: -12 },
  heading: { gap: 4 },
});
