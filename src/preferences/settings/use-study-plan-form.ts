import { useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { StudyPronunciation } from "@/model/pronunciation";
import { useUpdateLearningPreferencesMutation } from "@/server/data/learning-preferences";
import { failureText } from "@/server/transport/failure-text";
import {
  draftFor,
  isPronunciationIncomplete,
  type StudyPlanDraft,
  studyPlanUpdate,
} from "./study-plan-draft";

/** The state of the form. What the learner has begun to change is never overwritten by a newer snapshot. */
export function useStudyPlanForm(snapshot: LearningPreferencesSnapshot) {
  const copy = useZavCopy();
  const update = useUpdateLearningPreferencesMutation();
  const [seen, setSeen] = useState(snapshot);
  const [draft, setDraft] = useState(() => draftFor(snapshot));
  const [dirty, setDirty] = useState(false);
  const [override, setOverride] = useState<StudyPronunciation>();
  const [saved, setSaved] = useState(false);
  const [message, setMessage] = useState("");

  if (seen !== snapshot) {
    setSeen(snapshot);
    if (!dirty) setDraft(draftFor(snapshot));
  }

  const pronunciation = override ?? snapshot.studyPronunciation;
  const saving = update.isPending;
  const incomplete = isPronunciationIncomplete(pronunciation);
  function touched() {
    setSaved(false);
    setMessage("");
  }
  return {
    draft,
    pronunciation,
    saving,
    saved,
    message,
    canSave: !saving && !incomplete && (dirty || override !== undefined),
    change(changed: Partial<StudyPlanDraft>) {
      setDraft({ ...draft, ...changed });
      setDirty(true);
      touched();
    },
    changePronunciation(changed: Partial<StudyPronunciation>) {
      setOverride({ ...pronunciation, ...changed });
      touched();
    },
    submit() {
      if (saving || incomplete) return;
      const changes = studyPlanUpdate(draft, override);
      if (!changes) {
        setMessage(
          copy(
            "请输入非负整数目标和有效的学习时区。",
            "Enter non-negative whole numbers and a valid time zone.",
          ),
        );
        return;
      }
      update.mutate(changes, {
        onSuccess() {
          setDirty(false);
          setOverride(undefined);
          setSaved(true);
          setMessage("");
        },
        onError: (error) => setMessage(copy(failureText(error))),
      });
    },
  };
}

export type StudyPlanForm = ReturnType<typeof useStudyPlanForm>;
