import type { CefrLevel } from "../../src/model/cefr-levels";
import type { WordbookKey } from "../../src/model/wordbooks";
import type { PerUser } from "./per-user";

export type OnboardingPhase =
  | "interests"
  | "time"
  | "mode"
  | "vocabulary"
  | "assessment-book"
  | "reading"
  | "reading-result"
  | "result"
  | "manual-level"
  | "complete";

/** What the learner answered in the level test, and what follows from it. */
export type Assessment = {
  vocabularyLevel?: CefrLevel;
  vocabularyBand?: 1 | 2 | 3;
  readingLevel?: CefrLevel;
  currentLevel?: CefrLevel;
  consent?: boolean;
  selectedWordbookKey?: WordbookKey | null;
};

export type Onboarding = {
  /** Grows with every accepted answer. */
  revision: number;
  phase: OnboardingPhase;
  assessment: Assessment;
  /** Texts read so far: who reads again gets another one. */
  passagesRead: number;
};

export const newOnboarding = (completed: boolean): Onboarding => ({
  revision: completed ? 1 : 0,
  phase: completed ? "complete" : "interests",
  assessment: {},
  passagesRead: 0,
});

/** Each learner's begins on first use, as their preferences stand. */
export const seedOnboarding = (): PerUser<Onboarding> => ({});
