/** The server takes so many items in one change. */
export const choiceLimit = 100;

/** Adds an id at the end or takes it out; beyond the limit nothing is added. */
export function toggleChoice(chosen: readonly string[], id: string, limit = choiceLimit): readonly string[] {
  if (chosen.includes(id)) return chosen.filter((other) => other !== id);
  return chosen.length < limit ? [...chosen, id] : chosen;
}

/** Whether two choices hold the same ids, in whatever order. */
export const isSameChoice = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id) => other.includes(id));
