/*
 * Holds the edits to the study plan and to the pronunciation as two separate sets of changes over
 * the snapshot. Every edit clears the last result; submitting checks the changes, sends them in
 * one update and resets both sets on success.
 */
import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { StudyPronunciation } from "@/model/pronunciation";
import { useUpdateLearningPreferencesMutation } from "@/server/data/learning-preferences";
import { failureText } from "@/server/transport/failure-text";
import { useChanges } from "@/ui/use-changes";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import {
  draftFor,
  isPronunciationIncomplete,
  type StudyPlanDraft,
  studyPlanUpdate,
} from "./study-plan-draft";

/** The state of the form: what the learner has begun to change stands, the rest follows the newest snapshot. */
export function useStudyPlanForm(snapshot: LearningPreferencesSnapshot) {
  const copy = useZavCopy();
  const update = useUpdateLearningPreferencesMutation();
  const plan = useChanges(draftFor(snapshot));
  const sound = useChanges(snapshot.studyPronunciation);
  const [saved, setSaved] = useState(false);
  const [message, setMessage] = useState("");

  const saving = update.isPending;
  const incomplete = isPronunciationIncomplete(sound.form);
  // Leaving is not held up during a save, although the changes are still there until it succeeds.
  useLeaveGuard((plan.changed || sound.changed) && !saving, unsavedChanges);
  function touched() {
    setSaved(false);
    setMessage("");
  }
  return {
    draft: plan.form,
    pronunciation: sound.form,
    saving,
    saved,
    message,
    canSave: !saving && !incomplete && (plan.changed || sound.changed),
    change(changed: Partial<StudyPlanDraft>) {
      plan.change(changed);
      touched();
    },
    changePronunciation(changed: Partial<StudyPronunciation>) {
      sound.change(changed);
      touched();
    },
    submit() {
      if (incomplete) return;
      // Only changed plan fields are checked and sent. The full pronunciation is passed for the
      // check alone.
      const changes = studyPlanUpdate(plan.changes, sound.changed ? sound.form : undefined);
      if (!changes) {
        setMessage(
          copy(
            "请输入非负整数目标和有效的学习时区。",
            "Enter non-negative whole numbers and a valid time zone.",
          ),
        );
        return;
      }
      // Edited pronunciation fields are laid over the newest snapshot: with { autoPlay: true }
      // edited and "uk" as its display, "uk" is kept.
      const save = sound.changed
        ? (newest: LearningPreferencesSnapshot) => ({
            ...changes,
            studyPronunciation: { ...newest.studyPronunciation, ...sound.changes },
          })
        : changes;
      update.mutate(save, {
        onSuccess() {
          plan.reset();
          sound.reset();
          setSaved(true);
          setMessage("");
        },
        // The edits stay after a failure, so the learner can submit again.
        onError: (error) => setMessage(copy(failureText(error, "保存失败，请重试。"))),
      });
    },
  };
}

export type StudyPlanForm = ReturnType<typeof useStudyPlanForm>;
