/*
 * Shows one form for several phases of the setup: setting the level by hand, choosing a book after
 * the vocabulary test, and the final result. The outer component fetches the offered wordbooks and
 * deals with waiting and failure, so the inner one mounts with the books at hand. The inner one
 * keeps drafts of level, materials, book and consent. Before the result phase these drafts leave
 * together in one action when the main button is pressed. In the result phase a change of book or
 * consent is sent at once, and the main button just finishes.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { CefrLevel } from "@/model/cefr-levels";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { WordbookKey } from "@/model/wordbooks";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Switch } from "@/ui/switch";
import { Text } from "@/ui/text";
import type { OnboardingProgress } from "../onboarding-progress";
import {
  chosenBookKey,
  isManualPhase,
  type LevelAnswer,
  type PlacementBooks,
  recommendedBook,
  suggestedLevels,
  toggledLevels,
} from "../placement-rules";
import { type OnboardingAction, usePlacementBooks } from "../queries";
import { LevelPills, ProfileAction } from "./choices";
import { MobileProfileQuestions } from "./profile-questions";
import { ResultLine } from "./result-line";
import { WordbookCard } from "./wordbook-card";

export type PlacementStepProps = {
  progress: OnboardingProgress;
  preferences: LearningPreferencesSnapshot;
  /** From answers that an earlier edition of the app kept on the device. */
  legacyLevel: CefrLevel | null | undefined;
  userId: string;
  busy: boolean;
  send: (action: OnboardingAction) => void;
  leave: () => void;
};

/** The level with what follows from it: the materials to recommend and the wordbook. */
export function PlacementBookStep(props: PlacementStepProps) {
  // Data is looked at before the error, so a form that already has its books stays mounted, with
  // its drafts, even if isError is set as well.
  const { data, isError, refetch } = usePlacementBooks(props.userId);
  if (data) return <LoadedBookStep {...props} offer={data} />;
  if (isError) return <DataState title="词书加载失败" onRetry={refetch} />;
  return <DataState loading skeleton="form" title="正在加载词书…" />;
}

/**
 * The drafts below take their first values at mount. Later changes to the preferences or the
 * progress don't reset them, which keeps unsent choices while props update.
 */
function LoadedBookStep({
  progress,
  preferences,
  legacyLevel,
  busy,
  send,
  offer,
}: PlacementStepProps & { offer: PlacementBooks }) {
  const { phase, assessment } = progress.state;
  const manual = isManualPhase(phase);
  const result = phase === "result";
  const savedLevel = preferences.currentCefrLevel;
  // Undefined means not answered yet, while null is the answer "not sure". A saved null or
  // undefined falls through to the legacy level: saved B1 with legacy A2 gives B1, saved null with
  // legacy A2 gives A2.
  const [level, setLevel] = useState<LevelAnswer>(savedLevel ?? legacyLevel);
  // Undefined as long as the learner hasn't touched the materials, so the suggestion applies. An
  // empty list is a choice of its own, and ?? keeps it.
  const [levels, setLevels] = useState<CefrLevel[]>();
  // Undefined: nothing picked here yet. Null: the learner picked "no wordbook". Merging the two
  // would lose that refusal.
  const [pick, setPick] = useState<WordbookKey | null>();
  // A draft for the phase before the result. In the result phase the card reads the consent in the
  // progress instead, since each change is sent there directly.
  const [consent, setConsent] = useState(assessment?.consent ?? false);

  const materials = levels ?? suggestedLevels(level, preferences);
  // The same key is shown in the card and sent by goOn, so what the learner sees as chosen is what
  // gets saved.
  const wordbookKey = chosenBookKey({ pick, level, savedLevel, progress, offer });
  // Picks the action of the main button by phase. Finishing the result carries no data, because
  // book and consent have been sent already.
  const goOn = (): OnboardingAction => {
    if (result) return { type: "finish" };
    if (!manual) return { type: "assessment-book", wordbookKey, consent };
    // An empty selection is sent as null, not as an empty list. With level null and no materials
    // pressed on, both level fields of the action are null.
    const recommendedCefrLevels = materials.length > 0 ? materials : null;
    return { type: "manual-finish", currentCefrLevel: level ?? null, recommendedCefrLevels, wordbookKey };
  };

  return (
    <>
      {manual ? (
        <ManualLevel
          preferences={preferences}
          level={level}
          materials={materials}
          busy={busy}
          onLevel={(chosen) => {
            // A new level also drops the materials chosen by hand, so they follow the new level
            // again. After editing the list to B1 and B2, pressing A2 shows what suggestedLevels
            // gives for A2.
            setLevel(chosen);
            setLevels(undefined);
          }}
          onMaterials={setLevels}
        />
      ) : (
        <TestResult progress={progress} materials={result ? preferences.recommendedCefrLevels : []} />
      )}
      <WordbookCard
        offer={offer}
        recommended={recommendedBook(offer, progress, level)}
        chosen={wordbookKey}
        busy={busy}
        onChoose={(key) => (result ? send({ type: "result-book", wordbookKey: key }) : setPick(key))}
      />
      {!manual && (
        <MasteryCard
          count={assessment?.estimatedMastered ?? 0}
          consent={result ? (assessment?.consent ?? false) : consent}
          busy={busy}
          onChange={(on) => (result ? send({ type: "result-mastery", consent: on }) : setConsent(on))}
        />
      )}
      <ProfileAction disabled={busy || (manual && level === undefined)} onPress={() => send(goOn())}>
        {phase === "assessment-book" ? "开始阅读测评" : "完成并开始学习"}
      </ProfileAction>
      <Pill
        label={result ? "重测阅读" : manual ? "改为测评" : "重测词汇"}
        disabled={busy}
        onPress={() => send(result ? { type: "retake-reading" } : { type: "mode", mode: "assessment" })}
      />
    </>
  );
}

type ManualLevelProps = Pick<PlacementStepProps, "preferences" | "busy"> & {
  level: LevelAnswer;
  materials: CefrLevel[];
  onLevel: (level: LevelAnswer) => void;
  onMaterials: (levels: CefrLevel[]) => void;
};

/**
 * Holds no state: level and materials come from the parent. A pressed pill is toggled against the
 * list on display, and the parent gets the whole new list, not just the change.
 */
function ManualLevel({ preferences, level, materials, busy, onLevel, onMaterials }: ManualLevelProps) {
  const kit = useMobileStyles();
  return (
    <>
      <MobileProfileQuestions
        step="level"
        draft={{ currentCefrLevel: level }}
        change={({ currentCefrLevel }) => onLevel(currentCefrLevel)}
        cefrOptions={preferences.cefrLevelOptions}
        wordOptions={preferences.options}
        disabled={busy}
      />
      <Surface>
        <Text style={kit.cardTitle}>推荐材料等级</Text>
        <LevelPills
          selected={materials}
          disabled={busy}
          onPress={(pressed) => onMaterials(toggledLevels(materials, pressed))}
        />
      </Surface>
    </>
  );
}

/**
 * Shows just the figures that exist. The caller passes an empty materials list outside the result
 * phase, which hides that row.
 */
function TestResult({
  progress,
  materials,
}: Pick<PlacementStepProps, "progress"> & { materials: CefrLevel[] }) {
  const kit = useMobileStyles();
  // The default object lets this render before there is an assessment; each value is then
  // undefined and its row drops out.
  const { phase, assessment: { vocabularyLevel, vocabularyBand, currentLevel } = {} } = progress.state;
  const result = phase === "result";
  return (
    <Surface emphasis>
      <Text style={kit.cardTitle}>{result ? "你的学习建议" : "词汇测评结果"}</Text>
      {vocabularyLevel && <ResultLine label="词汇档位" value={`${vocabularyLevel}-${vocabularyBand}`} />}
      {result && currentLevel && <ResultLine label="当前英语等级" value={currentLevel} />}
      {materials.length > 0 && <ResultLine label="推荐材料等级" value={materials.join(" · ")} />}
    </Surface>
  );
}

/**
 * The switch shows the consent it is given, so it moves when the parent's draft or the progress
 * changes.
 */
type MasteryCardProps = { count: number; consent: boolean; busy: boolean; onChange: (on: boolean) => void };

/** Without the learner's word nothing is marked. */
function MasteryCard({ count, consent, busy, onChange }: MasteryCardProps) {
  const copy = useZavCopy();
  // With no words to mark there is nothing to ask; the caller turns a missing estimate into 0. The
  // hook above has to stay before this return, so that hooks run in the same order on every
  // render.
  if (count <= 0) return null;
  return (
    <Surface style={styles.mastery}>
      <Text style={styles.masteryText}>{fillCopy("将预计认识的 {count} 个词标为已掌握", { count })}</Text>
      <Switch
        accessibilityLabel={copy("标记预计已掌握词汇")}
        value={consent}
        disabled={busy}
        onValueChange={onChange}
      />
    </Surface>
  );
}

/**
 * The text takes the width that the switch leaves and wraps within it.
 */
const styles = StyleSheet.create({
  mastery: { flexDirection: "row", alignItems: "center" },
  masteryText: { flex: 1, fontSize: 15, lineHeight: 21 },
});
