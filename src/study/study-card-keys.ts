import type { RefObject } from "react";
import type { ScrollView } from "react-native";

export type StudyCardKeys = {
  /** The card's scrolling part. */
  content: RefObject<ScrollView | null>;
  onReveal?: () => void;
  /** The place of a rating among the buttons, from 0. */
  onRate?: (index: number) => void;
};

/** Phones have no keyboard to study with. */
export function useStudyCardKeys(_: StudyCardKeys) {}
