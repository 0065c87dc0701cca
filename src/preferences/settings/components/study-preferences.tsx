/*
 * Shows the study plan of the account: daily card counts, rating buttons, pronunciation, time zone
 * and the learning calendar. The outer component loads the snapshot and deals with errors; the
 * form below it edits a draft of that snapshot. Nothing is sent until the save button is pressed,
 * and then the whole set of changes goes out in one update.
 */
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import { dailyNewCardSuggestions, dailyReviewCardSuggestions } from "@/model/learning-profile";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { useUserId } from "@/server/session/use-user-id";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useStudyPlanForm } from "../use-study-plan-form";
import { CardCountField } from "./card-count-field";
import { PronunciationFields } from "./pronunciation-fields";
import { TimeZoneFields } from "./time-zone-fields";

/** The daily goals and how cards are answered. */
export function StudyPreferences() {
  const userId = useUserId();
  const copy = useZavCopy();
  const { data, error, refetch } = useMobileLearningPreferencesQuery();
  // The condition is false as long as no user id is known.
  useStudyRefresh(refetch, userId !== undefined);
  // An error does not remove the form: with older data at hand it stands below the notice, so a
  // failed refresh costs no edits. The loading state needs both data and error to be missing. The
  // user id is the key of the form, so a change of account mounts a new one and drops the draft of
  // the former account.
  return (
    <TitledSurface title="学习计划">
      {error && (
        <DataState
          title={data ? "学习设置刷新失败" : "学习设置加载失败"}
          detail={copy(failureText(error))}
          onRetry={() => void refetch()}
        />
      )}
      {data && <StudyPreferencesForm key={userId} data={data} />}
      {!data && !error && <DataState loading skeleton="form" title="正在同步学习设置" />}
    </TitledSurface>
  );
}

const ratingModes = [
  { value: "simple", label: "两个按钮" },
  { value: "full", label: "四个按钮" },
] as const;

/**
 * The snapshot may be replaced while the learner is editing; the form hook decides which fields
 * follow it.
 */
export function StudyPreferencesForm({ data }: { data: LearningPreferencesSnapshot }) {
  const kit = useMobileStyles();
  const form = useStudyPlanForm(data);
  // Each control hands over only the field it changed, so the other fields are not marked as
  // edited.
  const { draft, saving, change } = form;
  // Zero is added to the presets for new cards, so that automatic scheduling can be stopped with
  // one press. The counts in the draft are texts and may be invalid while typing; they are checked
  // on submit. A message takes the place of the saved note, so the two are not shown together. It
  // is translated already, hence localize is false.
  return (
    <>
      <Text style={kit.meta}>每日计划不是上限，完成后仍可继续；设为 0 只停止自动安排。</Text>
      <CardCountField
        label="每日新卡"
        presets={[0, ...dailyNewCardSuggestions]}
        value={draft.dailyNewCards}
        disabled={saving}
        onChange={(dailyNewCards) => change({ dailyNewCards })}
      />
      <CardCountField
        label="每日复习"
        presets={dailyReviewCardSuggestions}
        value={draft.dailyReviewCards}
        disabled={saving}
        onChange={(dailyReviewCards) => change({ dailyReviewCards })}
      />
      <Text style={kit.cardTitle}>复习评分方式</Text>
      <SegmentedControl
        label="复习评分方式"
        options={ratingModes}
        value={draft.ratingMode}
        disabled={saving}
        onChange={(ratingMode) => change({ ratingMode })}
      />
      <Text style={kit.meta}>
        {draft.ratingMode === "full" ? "四个按钮：忘记了 / 困难 / 记得 / 简单" : "两个按钮：忘记了 / 记得"}
      </Text>
      <PronunciationFields form={form} />
      <TimeZoneFields snapshot={data} form={form} />
      <Pill
        label="显示学习日历"
        active={draft.showLearningCalendar}
        disabled={saving}
        onPress={() => change({ showLearningCalendar: !draft.showLearningCalendar })}
      />
      {form.message ? (
        <AlertText localize={false}>{form.message}</AlertText>
      ) : (
        form.saved && (
          <Text role="status" size="sm" tone="muted">
            已保存
          </Text>
        )
      )}
      <PrimaryButton disabled={!form.canSave} onPress={form.submit}>
        {saving ? "保存中…" : "保存学习设置"}
      </PrimaryButton>
    </>
  );
}
