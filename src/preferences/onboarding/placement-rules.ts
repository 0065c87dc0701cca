import type { CefrLevel } from "@/model/cefr-levels";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import { defaultRecommendedCefrLevels } from "@/model/learning-profile";
import type { WordbookKey } from "@/model/wordbooks";
import type { OnboardingProgress } from "./onboarding-progress";

export type PlacementBook = { key: WordbookKey; label: string; total: number };
/** The books on offer, and the one that the account studies. */
export type PlacementBooks = { books: PlacementBook[]; current: WordbookKey | null };

/** Null: the learner isn't sure. Absent: not answered. */
export type LevelAnswer = CefrLevel | null | undefined;

export const isManualPhase = (phase: string) => phase === "manual-level" || phase === "manual-book";

type Saved = Pick<
  LearningPreferencesSnapshot,
  "currentCefrLevel" | "recommendedCefrLevels" | "recommendedCefrLevelsCustomized"
>;

/** The material levels to begin with: what the learner once chose by hand holds only for the level of that time. */
export const suggestedLevels = (level: LevelAnswer, saved: Saved) =>
  level !== saved.currentCefrLevel || !saved.recommendedCefrLevelsCustomized
    ? defaultRecommendedCefrLevels(level)
    : saved.recommendedCefrLevels;

/** A level chosen by hand has its own book, or none; else the server recommends one. */
export function recommendedBook({ books }: PlacementBooks, progress: OnboardingProgress, level: LevelAnswer) {
  const key =
    isManualPhase(progress.state.phase) && level
      ? `cefr-${level.toLowerCase()}`
      : progress.recommendedWordbookKey;
  return books.find((book) => book.key === key);
}

type BookChoice = {
  /** What the learner tapped on this step; null for no book. */
  pick: WordbookKey | null | undefined;
  level: LevelAnswer;
  savedLevel: CefrLevel | null;
  progress: OnboardingProgress;
  offer: PlacementBooks;
};

export function chosenBookKey({ pick, level, savedLevel, progress, offer }: BookChoice): WordbookKey | null {
  const { phase, assessment } = progress.state;
  if (pick !== undefined) return pick;
  if (phase === "result") return assessment?.selectedWordbookKey === null ? null : offer.current;
  if (isManualPhase(phase) && level === savedLevel && offer.current) return offer.current;
  return recommendedBook(offer, progress, level)?.key ?? offer.current;
}

/** Levels that were added stand last. */
export const toggledLevels = (levels: readonly CefrLevel[], pressed: CefrLevel) =>
  levels.includes(pressed) ? levels.filter((level) => level !== pressed) : [...levels, pressed];
