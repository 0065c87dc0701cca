/*
 * Picks the screen for the current phase of the placement, from the choice of method through the
 * two tests to the result and completion. The screens don't move to another phase themselves: a
 * press calls send with an action, and the next screen follows from the phase in the progress
 * passed down afterwards. Local state is limited to the level picked in the vocabulary test and
 * the drafts of the book step. While busy is set, the buttons here are disabled, so a second
 * action can't start from them.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { CefrLevel } from "@/model/cefr-levels";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { placementSamples, vocabularyBands } from "../placement-samples";
import { AssessmentPassage } from "./assessment-passage";
import { LevelPills, ProfileAction } from "./choices";
import { PlacementBookStep, type PlacementStepProps } from "./placement-book-step";
import { ResultLine } from "./result-line";

/** Finds the learner's level and a wordbook, by test or by hand. */
export function PlacementStep(props: PlacementStepProps) {
  // The progress schema types the phase as any string, so the compiler won't report a phase that
  // has no case here.
  switch (props.progress.state.phase) {
    case "mode":
      return <ModeChoice {...props} />;
    case "vocabulary":
      return <VocabularyTest {...props} />;
    case "reading":
      return <ReadingTest {...props} />;
    case "reading-result":
      return <ReadingResult {...props} />;
    // These four phases return the same component in the same place, so React keeps its drafts
    // when the phase moves among them, as long as this component stays mounted. Splitting them up
    // would reset the drafts at each move.
    case "manual-level":
    case "manual-book":
    case "assessment-book":
    case "result":
      return <PlacementBookStep {...props} />;
    case "complete":
      return <Completed {...props} />;
    // A phase unknown to this switch renders nothing instead of failing.
    default:
      return null;
  }
}

/**
 * Both cards send the same type of action and differ in the mode alone.
 */
function ModeChoice({ busy, send }: PlacementStepProps) {
  const kit = useMobileStyles();
  return (
    <>
      <Surface emphasis>
        <Text style={kit.cardTitle}>词汇与阅读测评</Text>
        <Text style={kit.subtitle}>根据测评结果推荐学习等级和词书。</Text>
        <ProfileAction disabled={busy} onPress={() => send({ type: "mode", mode: "assessment" })}>
          开始测评
        </ProfileAction>
      </Surface>
      <Surface>
        <Text style={kit.cardTitle}>手动设置</Text>
        <Text style={kit.subtitle}>自己选择当前等级、推荐范围和词书。</Text>
        <ProfileAction disabled={busy} onPress={() => send({ type: "mode", mode: "manual" })}>
          手动定级
        </ProfileAction>
      </Surface>
    </>
  );
}

/**
 * Takes two presses: a level pill changes local state only, then a band card sends level and band
 * together. Bands count from 1 and samples from 0, so band 2 reads the sample at index 1. Its
 * spaces become dots: "a b c" shows as "a · b · c".
 */
function VocabularyTest({ progress, preferences, legacyLevel, busy, send }: PlacementStepProps) {
  const kit = useMobileStyles();
  // The first known level wins: the one from an earlier test, then the saved one, then the legacy
  // one, then A1. With no test, a saved null and a legacy B1 the pills start at B1. This is read
  // at mount only, so later progress doesn't move the learner's selection.
  const [level, setLevel] = useState<CefrLevel>(
    progress.state.assessment?.vocabularyLevel ?? preferences.currentCefrLevel ?? legacyLevel ?? "A1",
  );
  return (
    <>
      <View style={styles.heading}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          词汇自评
        </Text>
        <Text style={kit.subtitle}>选择你至少认识 6 个词的最高档。每档有 7 个词。</Text>
      </View>
      <LevelPills selected={[level]} disabled={busy} onPress={setLevel} />
      {vocabularyBands.map((band) => (
        <PressableView
          key={band}
          disabled={busy}
          onPress={() => send({ type: "vocabulary", level, band })}
          style={kit.surface}
        >
          <Text localize={false} style={kit.cardTitle}>
            {`${level}-${band}`}
          </Text>
          <Text localize={false} accessibilityLanguage="en" style={styles.samples}>
            {placementSamples[level][band - 1]?.replaceAll(" ", " · ")}
          </Text>
        </PressableView>
      ))}
      <Pill label="改为手动设置" disabled={busy} onPress={() => send({ type: "mode", mode: "manual" })} />
    </>
  );
}

/**
 * The passage is keyed by its id below, so a different passage gets a fresh component and no state
 * carries over from the one before.
 */
function ReadingTest({ progress: { passage, revision }, userId, busy, send }: PlacementStepProps) {
  const kit = useMobileStyles();
  // The progress schema turns a malformed passage into undefined, so that case ends here too, as
  // does a reading phase that came without one.
  if (!passage) return <DataState title="无法加载阅读短文" />;
  // The id of the passage on display goes with the rating, which ties the answer to the text that
  // was read.
  const answer = (rating: "understood" | "not-understood") =>
    send({ type: "reading", passageId: passage.id, rating });
  return (
    <>
      <View style={styles.heading}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          阅读测评
        </Text>
        <Text style={kit.subtitle}>阅读下面的短文，判断你能否理解大意。</Text>
      </View>
      <AssessmentPassage key={passage.id} passage={passage} revision={revision} userId={userId} />
      <ProfileAction disabled={busy} onPress={() => answer("understood")}>
        能理解大意
      </ProfileAction>
      <Pill label="有困难" disabled={busy} onPress={() => answer("not-understood")} />
    </>
  );
}

function ReadingResult({ progress, busy, send }: PlacementStepProps) {
  const kit = useMobileStyles();
  // Without an assessment both levels are undefined. A missing reading level shows the sentence
  // saying that the vocabulary result was used instead.
  const { readingLevel, currentLevel } = progress.state.assessment ?? {};
  return (
    <>
      <Surface emphasis>
        <Text style={kit.cardTitle}>阅读测评结果</Text>
        {readingLevel ? (
          <ResultLine label="阅读等级" value={readingLevel} />
        ) : (
          <Text>已用词汇自评结果推荐学习等级。</Text>
        )}
        {currentLevel && <ResultLine label="当前英语等级" value={currentLevel} />}
      </Surface>
      <ProfileAction disabled={busy} onPress={() => send({ type: "view-result" })}>
        查看学习建议
      </ProfileAction>
      <Pill label="重测阅读" disabled={busy} onPress={() => send({ type: "retake-reading" })} />
    </>
  );
}

/**
 * Going back calls leave and sends no action, so the progress stays complete; only the restart
 * pill sends one.
 */
function Completed({ busy, send, leave }: PlacementStepProps) {
  const kit = useMobileStyles();
  return (
    <Surface emphasis>
      <Text accessibilityRole="header" style={kit.cardTitle}>
        学习设置已完成
      </Text>
      <ProfileAction disabled={busy} onPress={leave}>
        返回
      </ProfileAction>
      <Pill label="重新设置" disabled={busy} onPress={() => send({ type: "restart" })} />
    </Surface>
  );
}

const styles = StyleSheet.create({
  heading: { gap: 4 },
  samples: { fontSize: 15, lineHeight: 23 },
});
