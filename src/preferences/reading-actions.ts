// Not run by the app: what the web app and the browser extension offer on selected text.

import { z } from "zod";

/** What the assistant offers on selected text. */
const readingActions = [
  "translate",
  "correct",
  "analyze",
  "dictionary",
  "askZav",
  "readAloud",
  "explain",
  "summarize",
  "polish",
  "natural",
  "translateSentence",
] as const;
export const readingActionSchema = z.enum(readingActions);
export type ReadingAction = z.infer<typeof readingActionSchema>;

/**
 * The Record type makes the compiler ask for a label as soon as an action is added to the list.
 */
export const readingActionLabels: Record<ReadingAction, string> = {
  translate: "翻译",
  correct: "表达纠错",
  analyze: "句子分析",
  dictionary: "词典",
  askZav: "问 Zav",
  readAloud: "朗读",
  explain: "解释这段",
  summarize: "提炼要点",
  polish: "润色表达",
  natural: "地道表达",
  translateSentence: "整句翻译",
};

/**
 * The order counts: the first ones fill the toolbar. "natural" is absent, so it starts out
 * disabled.
 */
export const defaultReadingActions: readonly ReadingAction[] = [
  "askZav",
  "translate",
  "dictionary",
  "readAloud",
  "correct",
  "analyze",
  "explain",
  "summarize",
  "polish",
  "translateSentence",
];
const defaultEditingActions: readonly ReadingAction[] = ["polish", "correct", "translate"];

/** Text that the learner reads, or text that the learner is writing. */
export const readingSceneSchema = z.enum(["reading", "editing"]);
export type ReadingScene = z.infer<typeof readingSceneSchema>;

export const readingSkillSchema = z.enum(["explain", "summarize", "polish", "natural"]);

/** Sent together with the quoted selection. */
export const readingSkillPrompts: Record<z.infer<typeof readingSkillSchema>, string> = {
  explain: "请简要解释引用选文中的术语、隐含意思和上下文，不要只逐句翻译。",
  summarize: "请将引用选文提炼为最多 3 个要点，不添加原文没有的信息。",
  polish: "请润色引用选文，保留原意，展示修改前后对比并简要说明修改理由。",
  natural: "请为引用选文提供 2–3 种地道英文表达，标注正式、日常等语气，并保留原意。",
};

const distinct = (list: readonly unknown[]) => new Set(list).size === list.length;

/**
 * Equals the largest toolbar count, 8, less the place kept for the overflow button.
 */
export const maxReadingToolbarActions = 7;
export const readingToolbarCountSchema = z.int().min(4).max(8);
/**
 * An empty list passes; an action named twice doesn't.
 */
export const readingToolbarActionsSchema = z
  .array(readingActionSchema)
  .max(maxReadingToolbarActions)
  .refine(distinct);

/** Every action once, in the learner's order. Lists from before "translateSentence" existed lack that one. */
export const readingSceneActionsSchema = z
  .array(z.strictObject({ id: readingActionSchema, enabled: z.boolean() }))
  .refine((list) => {
    const ids = new Set<ReadingAction>(list.map(({ id }) => id));
    // The first comparison rejects duplicates. The second wants all 11 actions, or 10 if
    // "translateSentence" is the one absent; a list that has it but lacks another also counts 10,
    // and fails.
    return (
      ids.size === list.length && ids.size === readingActions.length - (ids.has("translateSentence") ? 0 : 1)
    );
  });
export type ReadingSceneActions = z.infer<typeof readingSceneActionsSchema>;

/** The actions in the toolbar, and those behind its overflow button. */
export function getReadingToolbarActions(
  actions: readonly ReadingAction[],
  selectionKind: "word" | "phrase" | "sentence",
  toolbarCount = 6,
  pinned?: readonly ReadingAction[],
) {
  // "natural" is dropped even if a caller passes it, and the dictionary is offered for a single
  // word only.
  const offered = actions.filter(
    (action) => action !== "natural" && (action !== "dictionary" || selectionKind === "word"),
  );
  // Places are counted after the filter, and one is left for the overflow button: a count of 6
  // puts places 0 to 4 in the toolbar. With the default reading actions, a sentence has no
  // "dictionary", so "analyze" moves up into the fifth place. A pinned list replaces the count
  // altogether, even when it is empty, but the order stays that of the actions.
  const inToolbar = (action: ReadingAction, place: number) =>
    pinned ? pinned.includes(action) : place < toolbarCount - 1;
  return {
    primary: offered.filter(inToolbar),
    secondary: offered.filter((action, place) => !inToolbar(action, place)),
  };
}

export type ReadingSceneSettings = {
  readingActions?: ReadingSceneActions;
  editingActions?: ReadingSceneActions;
  /** The older form, for both scenes. */
  enabledActions?: readonly ReadingAction[];
};

/**
 * Builds a full list for a scene that has none saved.
 */
function initialSceneActions(scene: ReadingScene, enabled?: readonly ReadingAction[]): ReadingSceneActions {
  const defaults = scene === "reading" ? defaultReadingActions : defaultEditingActions;
  // A set keeps the place of the first insertion, so the defaults lead and the remaining actions
  // follow without duplicates. For editing that gives "polish", "correct", "translate", then
  // "analyze" and the rest.
  const ids = new Set([...defaults, ...readingActions]);
  return [...ids].map((id) => ({ id, enabled: (enabled ?? defaults).includes(id) }));
}

/**
 * Brings saved settings of either form up to the present set of actions. It builds new lists and
 * entries where something changes, and leaves the settings themselves untouched.
 */
export function getReadingSceneActions(
  settings: ReadingSceneSettings,
  scene: ReadingScene,
): ReadingSceneActions {
  const saved = scene === "reading" ? settings.readingActions : settings.editingActions;
  // The older form is read only if this scene has no list of its own.
  let list = saved ?? initialSceneActions(scene, settings.enabledActions);
  // Writing has no use for whole-sentence translation here, so the entry goes even if it was
  // enabled. A reading list saved without it gets it at the end, switched on.
  if (scene === "editing") list = list.filter(({ id }) => id !== "translateSentence");
  else if (!list.some(({ id }) => id === "translateSentence"))
    list = [...list, { id: "translateSentence", enabled: true }];

  // "polish" has taken over what "natural" did.
  if (!list.some(({ id, enabled }) => id === "natural" && enabled)) return list;
  // An enabled "natural" passes its state on: it goes off and "polish" comes on, even where
  // "polish" was off. Both keep their places, so the list still names each action once.
  return list.map((entry) =>
    entry.id === "natural" || entry.id === "polish" ? { ...entry, enabled: entry.id === "polish" } : entry,
  );
}
