/*
 * Chooses the first questions for a conversation and names the place they belong to. A readable
 * excerpt comes first and is quoted; otherwise the kind of context decides, and a general
 * conversation draws on the learner's profile, history and tools. Outside a general conversation
 * each suggestion carries the position, so that it can still be tied to that place after it was
 * picked.
 */
import type { TFunction } from "i18next";
import { cutText } from "@/model/cut-text";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import type { SyncedClientSettings } from "@/preferences/client-settings-record";
import type { ZavContext } from "../records/contexts";
import type { ZavPosition } from "../records/positions";

/** A first question that the learner may take over. */
export type ZavSuggestion = {
  /**
   * What the button shows; it differs from `prompt` only where a long excerpt was shortened.
   */
  label: string;
  /** What goes into the composer. */
  prompt: string;
  /** Where in the material the question belongs; never in a general conversation. */
  position?: ZavPosition;
  positionLabel?: string;
};

type SuggestionInputs = {
  /** The interface's translator, with the assistant's texts. */
  t: TFunction;
  context: ZavContext;
  snapshot: {
    position: ZavPosition | undefined;
    /** The position points at something that can be read. */
    hasText: boolean;
  };
  /**
   * Without a `selectionKind` an excerpt is treated as a sentence.
   */
  source?: { sectionLabel?: string; selectionKind?: string };
  settings: Pick<SyncedClientSettings, "zavTools" | "zavUseLearningProfile">;
  profile?: Pick<LearningPreferencesSnapshot, "currentCefrLevel" | "interestTags" | "dailyLearningMinutes">;
  recentTitle?: string;
};

const longestLabel = 80;

/** A short name for a place in the material. */
export function suggestionPositionLabel(
  t: TFunction,
  position: ZavPosition | undefined,
  sectionLabel?: string,
): string | undefined {
  const label = (key: string, value?: number | string) => t(`zav.suggestions.${key}`, { value });
  // The locator's page wins over the plain one. The first place that is known names the position,
  // in the order page, time, section, excerpt.
  const page = position?.pdfLocator?.pageNumber ?? position?.pageNumber;
  if (page) return label("page", page);
  if (position?.currentTime !== undefined) {
    // Rounded down before it is split, so that the seconds stay whole and below 60. Minutes aren't
    // turned into hours: 4503.9 gives 75:03.
    const seconds = Math.floor(position.currentTime);
    return label("time", `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`);
  }
  // Compared with undefined because 0 is the first section, which is shown as 1.
  if (position?.sectionIndex !== undefined)
    return sectionLabel || label("section", position.sectionIndex + 1);
  return position?.excerpt ? label("selection") : undefined;
}

const aboutSentence = ["selectionMeaning", "sentenceStructure", "sentenceRewrite", "sentencePractice"];
const aboutSelection = ["selectionMeaning", "selectionExamples", "selectionUsage", "selectionPractice"];
/**
 * The first three names must match the context types, as the list is looked up by `context.type`;
 * a new type needs a list here.
 */
const aboutContext = {
  sentence: ["savedMeaning", "savedStructure", "savedRewrite", "savedPractice"],
  document: ["documentSummary", "documentExpressions", "documentQuestion", "documentRetell"],
  episode: ["episodeMeaning", "episodeExpressions", "episodeQuestion", "episodeShadow"],
  withoutText: ["noTextPlan", "noTextVocabulary", "noTextPractice", "noTextHelp"],
};

/** Four first questions at most that fit what the learner has in hand. */
export function buildZavSuggestions(inputs: SuggestionInputs): ZavSuggestion[] {
  const { t, context, snapshot, source } = inputs;
  const { position, hasText } = snapshot;
  const place =
    context.type === "general"
      ? {}
      : { position, positionLabel: suggestionPositionLabel(t, position, source?.sectionLabel) };
  const ask = (key: string, values?: Record<string, string | number>) => t(`zav.suggestions.${key}`, values);

  // An excerpt of nothing but blanks becomes empty here and falls through to the questions about
  // the context.
  const excerpt = position?.excerpt?.trim();
  if (excerpt) {
    // Only the label is shortened. An excerpt of 100 characters is quoted on the button up to the
    // limit, with an ellipsis, and goes into the composer whole.
    const short = excerpt.length > longestLabel ? `${cutText(excerpt, longestLabel)}…` : excerpt;
    const keys = (source?.selectionKind ?? "sentence") === "sentence" ? aboutSentence : aboutSelection;
    return keys.map((key) => ({
      label: ask(key, { text: short }),
      prompt: ask(key, { text: excerpt }),
      ...place,
    }));
  }
  // A sentence has its own questions even when the position holds nothing to read. A document or
  // an episode without text gets those that don't rely on it.
  const prompts =
    context.type === "general"
      ? generalPrompts(inputs, ask)
      : aboutContext[context.type === "sentence" || hasText ? context.type : "withoutText"].map((key) =>
          ask(key),
        );
  // The general list can hold up to nine questions, so this cut decides which are seen.
  return prompts.slice(0, 4).map((prompt) => ({ label: prompt, prompt, ...place }));
}

function generalPrompts(
  { t, settings, profile, recentTitle }: SuggestionInputs,
  ask: (key: string, values?: Record<string, string | number>) => string,
) {
  const { zavTools, zavUseLearningProfile } = settings;
  // With the setting off or no profile loaded, the empty object leaves all three values undefined,
  // and their questions drop out.
  const { currentCefrLevel, interestTags, dailyLearningMinutes } = (zavUseLearningProfile && profile) || {};
  const interest = interestTags?.[0];
  // The order is the priority, since the caller keeps the first four: personal questions, then the
  // search, then those that suit anyone. A condition that isn't met leaves a value that is no
  // text, or an empty one, and the filter removes it. With only the search available,
  // `findMaterial` and the first three general questions remain.
  return [
    zavTools.getLearningProgress && recentTitle && ask("recent", { title: recentTitle }),
    currentCefrLevel && ask("level", { level: currentCefrLevel }),
    interest && ask("interest", { topic: t(`contentTags.${interest}`) }),
    dailyLearningMinutes && ask("duration", { minutes: dailyLearningMinutes }),
    zavTools.searchMaterials && ask("findMaterial"),
    ...["generalPractice", "generalPolish", "generalExplain", "generalPlan"].map((key) => ask(key)),
  ].filter((prompt) => typeof prompt === "string" && prompt !== "") as string[];
}
