/*
 * Lets the learner edit the saved profile and the recommended levels in one form, and sends what
 * was changed in a single update. The snapshot from the server is the base; edits lie over it in
 * two places, the answers in useChanges and the levels in a state of their own. Both go through
 * the update schema on every render, and its result decides whether the save button works. A
 * successful save clears both, so the form shows the snapshot again.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { CefrLevel } from "@/model/cefr-levels";
import {
  type LearningPreferencesSnapshot,
  learningPreferencesUpdateSchema,
} from "@/model/learning-preferences-records";
import { defaultRecommendedCefrLevels } from "@/model/learning-profile";
import { draftFromLearningPreferences } from "@/model/onboarding-draft";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import {
  useMobileLearningPreferencesQuery,
  useUpdateLearningPreferencesMutation,
} from "@/server/data/learning-preferences";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useChanges } from "@/ui/use-changes";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import { toggledLevels } from "../placement-rules";
import { LevelPills, ProfileAction, Question } from "./choices";
import { MobileProfileQuestions, type ProfileAnswers } from "./profile-questions";

/** Null: the recommendations follow the learner's level. Absent: as they were. */
type RecommendedLevels = CefrLevel[] | null | undefined;

/** The learner's profile as a form. Another account starts its own. */
export function MobileLearningProfileSettings() {
  return <ProfileForm key={useUserId()} />;
}

function ProfileForm() {
  const preferences = useMobileLearningPreferencesQuery();
  const save = useUpdateLearningPreferencesMutation();
  useStudyRefresh(preferences.refetch);
  const snapshot = preferences.data;
  // Until the snapshot is there the form stands on an empty object; the returns below keep that
  // from being shown.
  const answers = useChanges<ProfileAnswers>(snapshot ? answersOf(snapshot) : {});
  const [levels, setLevels] = useState<RecommendedLevels>();
  // Null is a change as well, namely back to automatic levels, so the comparison is with undefined
  // and not a test for truth.
  const changed = answers.changed || levels !== undefined;
  // The guard rests while a save is under way and returns if it fails, because the changes are
  // still held then.
  useLeaveGuard(changed && !save.isPending, unsavedChanges);

  // Stands below all the hooks, whose order must be the same in each render.
  if (preferences.isError)
    return <ProfileAction onPress={preferences.refetch}>资料加载失败，点击重试</ProfileAction>;
  if (!snapshot) return <DataState loading skeleton="form" title="正在加载学习资料…" />;

  // An untouched form gives only recommendedCefrLevels: undefined. That names no preference, so
  // the parse fails and the button stays disabled. The empty list is added only if an answer was
  // changed: new levels alone can be saved even when the difficulties were never answered.
  const update = learningPreferencesUpdateSchema.safeParse({
    ...answers.changes,
    // No answer to this question keeps the others from being saved, as the form says.
    ...(answers.changed && !answers.form.learningDifficulties?.length && { learningDifficulties: [] }),
    recommendedCefrLevels: levels,
  });
  // Checks success again, which also narrows the type so that update.data can be read.
  const submit = () =>
    update.success &&
    save.mutate(update.data, {
      // Runs only on success. After a failure the edits stay in the form and can be sent again.
      onSuccess() {
        answers.reset();
        setLevels(undefined);
      },
    });

  return (
    <View style={styles.form}>
      <TextLink
        href={{ pathname: "/onboarding", params: { returnTo: "/settings-learning-goals" } }}
        label="重新填写向导 →"
      />
      <MobileProfileQuestions
        profileOnly
        draft={answers.form}
        change={answers.change}
        cefrOptions={snapshot.cefrLevelOptions}
        wordOptions={snapshot.options}
        disabled={save.isPending}
      />
      <RecommendedLevelsQuestion
        shown={shownLevels(levels, answers.form, snapshot)}
        disabled={save.isPending}
        onChange={setLevels}
      />
      <ProfileAction disabled={save.isPending || !update.success} onPress={submit}>
        {save.isPending ? "正在保存…" : "保存学习资料"}
      </ProfileAction>
      {save.isError && <AlertText>保存失败，请重试。</AlertText>}
      {save.isSuccess && !changed && (
        <Text role="status" size="sm" tone="muted">
          学习资料已保存。
        </Text>
      )}
    </View>
  );
}

/**
 * The draft may leave the difficulties undefined; the form gets an empty list in that case.
 */
function answersOf(snapshot: LearningPreferencesSnapshot): ProfileAnswers {
  const { learningDifficulties = [], ...answers } = draftFromLearningPreferences(snapshot);
  return { ...answers, learningDifficulties };
}

function shownLevels(
  levels: RecommendedLevels,
  { currentCefrLevel }: ProfileAnswers,
  snapshot: LearningPreferencesSnapshot,
) {
  // Uses the level in the form, saved or not: with automatic levels, choosing A1 shows A1 and A2
  // at once. Null must be dealt with before the next line, where ?? would treat it like undefined
  // and show the saved levels.
  if (levels === null) return defaultRecommendedCefrLevels(currentCefrLevel);
  return levels ?? snapshot.recommendedCefrLevels;
}

type RecommendedLevelsQuestionProps = {
  shown: CefrLevel[];
  disabled: boolean;
  /**
   * Null asks for the automatic levels; a list passed here is never empty.
   */
  onChange: (levels: CefrLevel[] | null) => void;
};

function RecommendedLevelsQuestion({ shown, disabled, onChange }: RecommendedLevelsQuestionProps) {
  return (
    <Question title="推荐材料等级">
      <LevelPills
        selected={shown}
        disabled={disabled}
        onPress={(pressed) => {
          // Starts from the levels on the screen, so the first press changes the saved or
          // automatic selection and does not begin with an empty one.
          const next = toggledLevels(shown, pressed);
          // Taking away the last level, say A1 from a list of A1 alone, does not mean "recommend
          // nothing" but goes back to the automatic levels.
          onChange(next.length > 0 ? next : null);
        }}
      />
      <Pill label="恢复自动推荐" disabled={disabled} onPress={() => onChange(null)} />
    </Question>
  );
}

const styles = StyleSheet.create({ form: { gap: 22 } });
