/*
 * Joins the lessons into the one ordered list that the grammar screen shows, and finds a lesson by
 * its slug.
 */
import { grammarNouns } from "./grammar-nouns";
import { grammarSentences } from "./grammar-sentences";
import type { GrammarTopic } from "./grammar-topic";
import { grammarVerbTenses } from "./grammar-verbs";
import { grammarWords } from "./grammar-words";

/**
 * The order is what the reader sees, and the first entry is the one open at the start.
 */
export const grammarTopics: GrammarTopic[] = [
  grammarNouns,
  grammarVerbTenses,
  ...grammarWords,
  ...grammarSentences,
];

/**
 * Gives undefined for an unknown or undefined slug, so callers must handle a missing topic.
 */
export const getGrammarTopic = (slug: string | undefined) =>
  grammarTopics.find((topic) => topic.slug === slug);
