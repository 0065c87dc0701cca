/*
 * Draws the profile questions for the setup steps and for any other caller that holds a set of
 * answers. The main component picks which questions to show and passes each the same draft, change
 * function and disabled flag. Nothing is stored here: a press calls change with the one field it
 * concerns, and the new selection appears when the caller passes the merged draft back. Questions
 * with a single plain answer share one generic component, while level, interests and difficulties
 * lay out their own choices.
 */
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { CefrLevel } from "@/model/cefr-levels";
import { contentInterestTags, toggleContentInterestTag } from "@/model/content-tags";
import {
  dailyLearningMinutes,
  learningDifficulties,
  primaryLearningGoals,
  toggleLearningDifficulty,
} from "@/model/learning-profile";
import type { OnboardingDraft } from "@/model/onboarding-draft";
import { RadioGroup } from "@/ui/radio";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useThemeColors } from "@/ui/theme";
import { ProfileChoice, Question } from "./choices";
import { LevelBadge } from "./level-badge";

/**
 * A missing field means not answered yet. For the level and the daily minutes null is a real
 * answer, so test these against undefined and not for falsiness.
 */
export type ProfileAnswers = Partial<OnboardingDraft>;

/**
 * Passed unchanged to each question, so a new shared property reaches them all through the spread
 * in the main component.
 */
type AnswerProps = {
  draft: ProfileAnswers;
  /** Receives the changed fields alone. */
  change: (answers: ProfileAnswers) => void;
  disabled?: boolean;
};

type MobileProfileQuestionsProps = AnswerProps & {
  /** Absent: all of them. */
  step?: "interests" | "level" | "time";
  /** Leaves out what has a place of its own in the settings: interests and new words. */
  profileOnly?: boolean;
  /**
   * Needed whatever the step, though only the level question uses it; likewise wordOptions serves
   * only the new words.
   */
  cefrOptions: readonly CefrLevel[];
  wordOptions: readonly number[];
};

/** The questions about a learner's goals, level and time. The caller keeps the answers. */
export function MobileProfileQuestions({
  step,
  profileOnly = false,
  cefrOptions,
  wordOptions,
  ...answers
}: MobileProfileQuestionsProps) {
  // Without a step each question passes. With "time" just the minutes and the new words remain,
  // and with "interests" the goal, interests and difficulties do. With profileOnly and no step the
  // order is goal, level, difficulties, minutes.
  const asks = (one: typeof step) => step === undefined || step === one;
  return (
    <View style={styles.questions}>
      {asks("interests") && <GoalQuestion {...answers} />}
      {asks("level") && <LevelQuestion {...answers} options={cefrOptions} />}
      {asks("interests") && !profileOnly && <InterestsQuestion {...answers} />}
      {asks("interests") && <DifficultiesQuestion {...answers} />}
      {asks("time") && <MinutesQuestion {...answers} />}
      {asks("time") && !profileOnly && <NewWordsQuestion {...answers} options={wordOptions} />}
    </View>
  );
}

type OneOfProps<Value> = {
  title: string;
  hint?: string;
  /**
   * The options also serve as React keys, so they must differ from one another.
   */
  options: readonly Value[];
  /**
   * Undefined selects nothing. Null selects the null option if the list has one, because the
   * comparison is strict.
   */
  chosen: Value | undefined;
  labelOf: (option: Value) => string;
  onChoose: (option: Value) => void;
  disabled?: boolean;
  inColumns?: boolean;
};

/** A question with one answer. */
function OneOf<Value extends string | number | null>({
  title,
  hint,
  options,
  chosen,
  labelOf,
  onChoose,
  disabled,
  inColumns = false,
}: OneOfProps<Value>) {
  return (
    <Question title={title} hint={hint}>
      <RadioGroup aria-label={title} style={inColumns ? styles.wrapped : styles.rows}>
        {options.map((option) => (
          <View key={option} style={inColumns && styles.column}>
            <ProfileChoice
              label={labelOf(option)}
              selected={option === chosen}
              disabled={disabled}
              onPress={() => onChoose(option)}
            />
          </View>
        ))}
      </RadioGroup>
    </Question>
  );
}

/**
 * The goal's own value completes the translation key, so a new goal needs a text under
 * learningProfile.goals.
 */
function GoalQuestion({ draft, change, disabled }: AnswerProps) {
  const { t } = useTranslation();
  return (
    <OneOf
      title={t("learningProfile.whatDoYouWantToUse")}
      hint={t("learningProfile.chooseWhatMattersMostToYou")}
      options={primaryLearningGoals}
      chosen={draft.primaryLearningGoal}
      labelOf={(goal) => t(`learningProfile.goals.${goal}`)}
      onChoose={(primaryLearningGoal) => change({ primaryLearningGoal })}
      disabled={disabled}
    />
  );
}

/**
 * Used for labels in a Chinese interface only. The Record type makes a missing level a compile
 * error.
 */
const chineseLevelNames: Record<CefrLevel, string> = {
  A1: "入门",
  A2: "初级",
  B1: "中级",
  B2: "中高级",
  C1: "高级",
  C2: "精通",
};

/**
 * Written out instead of using OneOf, since each level carries a badge and styled text, and an
 * extra choice for "not sure" follows the list. That choice is selected on null alone, so an
 * unanswered draft shows no selection at all.
 */
function LevelQuestion({
  draft,
  change,
  disabled,
  options,
}: AnswerProps & { options: readonly CefrLevel[] }) {
  const { t } = useTranslation();
  const { colors } = useThemeColors();
  // Matching the start covers regional forms such as zh-CN as well as plain zh.
  const inChinese = useInterfaceLanguage().startsWith("zh");
  const title = t("learningProfile.currentLevel");
  return (
    <Question title={title} hint={t("learningProfile.chooseLevel")}>
      <RadioGroup aria-label={title} style={styles.rows}>
        {options.map((level) => {
          const selected = draft.currentCefrLevel === level;
          // B1 reads "B1 中级" in Chinese and "B1" otherwise. The same string is the choice's label
          // and its visible text, so the two can't drift apart.
          const label = inChinese ? `${level} ${chineseLevelNames[level]}` : level;
          return (
            <ProfileChoice
              key={level}
              label={label}
              selected={selected}
              disabled={disabled}
              onPress={() => change({ currentCefrLevel: level })}
            >
              <LevelBadge level={level} />
              <Text localize={false} style={[styles.level, selected && { color: colors.primary }]}>
                {label}
              </Text>
            </ProfileChoice>
          );
        })}
        <ProfileChoice
          label={t("learningProfile.iMNotSureYet")}
          selected={draft.currentCefrLevel === null}
          disabled={disabled}
          onPress={() => change({ currentCefrLevel: null })}
        />
      </RadioGroup>
      <TextLink href="/cefr-levels" label={`${t("learningProfile.levelGuide")} ↗`} />
    </Question>
  );
}

function InterestsQuestion({ draft, change, disabled }: AnswerProps) {
  const { t } = useTranslation();
  // No answer counts as an empty list, so the hint starts from 0. Each press hands change the full
  // list that the toggle returns, because the caller replaces the field as a whole.
  const chosen = draft.interestTags ?? [];
  return (
    <Question
      title={t("learningProfile.interests")}
      hint={t("learningProfile.selectedInterests", { value: chosen.length })}
    >
      <View style={styles.wrapped}>
        {contentInterestTags.map((tag) => (
          <ProfileChoice
            key={tag}
            multiple
            label={t(`contentTags.${tag}`)}
            selected={chosen.includes(tag)}
            disabled={disabled}
            onPress={() => change({ interestTags: toggleContentInterestTag(chosen, tag) })}
          />
        ))}
      </View>
    </Question>
  );
}

/**
 * Allows two answers and shows an alert as long as there are none.
 */
function DifficultiesQuestion({ draft, change, disabled }: AnswerProps) {
  const { t } = useTranslation();
  const chosen = draft.learningDifficulties ?? [];
  // At two, the hint asks to deselect one and the other choices are disabled. The selected ones
  // stay enabled, or the learner couldn't get back below two. "undecided" stays open too, and what
  // pressing it does to the list is left to toggleLearningDifficulty.
  const full = chosen.length === 2;
  return (
    <Question
      title={t("learningProfile.whatFeelsMostDifficult")}
      hint={t(full ? "learningProfile.twoSelectedDeselectOneToChoose" : "learningProfile.chooseUpToTwo")}
    >
      <View style={styles.rows}>
        {learningDifficulties.map((difficulty) => {
          const selected = chosen.includes(difficulty);
          return (
            <ProfileChoice
              key={difficulty}
              multiple
              label={t(`learningProfile.difficulties.${difficulty}`)}
              selected={selected}
              disabled={disabled || (full && !selected && difficulty !== "undecided")}
              onPress={() => change({ learningDifficulties: toggleLearningDifficulty(chosen, difficulty) })}
            />
          );
        })}
      </View>
      {chosen.length === 0 && (
        <Text accessibilityRole="alert" size="sm" tone="muted" localize={false}>
          {t("learningProfile.challengeRequired")}
        </Text>
      )}
    </Question>
  );
}

/**
 * Null is added after the fixed minutes as the flexible choice. It has its own label, so labelOf
 * must test for it before formatting a number.
 */
function MinutesQuestion({ draft, change, disabled }: AnswerProps) {
  const { t } = useTranslation();
  return (
    <OneOf
      title={t("learningProfile.howMuchTimeWouldYouLike")}
      options={[...dailyLearningMinutes, null]}
      chosen={draft.dailyLearningMinutes}
      labelOf={(value) =>
        value === null ? t("learningProfile.flexible") : t("learningProfile.min", { value })
      }
      onChoose={(minutes) => change({ dailyLearningMinutes: minutes })}
      disabled={disabled}
    />
  );
}

/**
 * The amounts come from the caller. If the draft holds a number that isn't among them, no choice
 * is selected, and the draft keeps it until one is pressed.
 */
function NewWordsQuestion({
  draft,
  change,
  disabled,
  options,
}: AnswerProps & { options: readonly number[] }) {
  const { t } = useTranslation();
  return (
    <OneOf
      inColumns
      title={t("learningProfile.howManyNewWordsWouldYou")}
      hint={t("learningProfile.wordsFromSettings")}
      options={options}
      chosen={draft.dailyNewCards}
      labelOf={(value) => t("learningProfile.words", { value })}
      onChoose={(dailyNewCards) => change({ dailyNewCards })}
      disabled={disabled}
    />
  );
}

/**
 * In the column style two bases of 45% plus the gap of 8 fit in a row once it is wider than 80,
 * and a third wraps. Growing fills the rest, so a last single choice spans the whole row.
 */
const styles = StyleSheet.create({
  questions: { gap: 26 },
  rows: { gap: 8 },
  wrapped: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  // Two columns, whatever the number of choices.
  column: { flexBasis: "45%", flexGrow: 1 },
  level: { flexShrink: 1, fontSize: 15, lineHeight: 21 },
});
