import { asRecord } from "./record-fields";

/**
 * The fields of a form that say something else than the record. Only these are saved, or a form that has been open for
 * a while would bring back what another device has changed since. Lists and records compare by their text: build them
 * in a fixed order.
 */
export function changedFields<Fields extends object>(record: Fields, form: Fields): Partial<Fields> {
  const stored = new Map(Object.entries(record));
  const changed = Object.entries(form).filter(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(stored.get(name)),
  );
  return Object.fromEntries(changed) as Partial<Fields>;
}

/** Whether the record says all that a change asks for. A change may name only some fields of a record within it. */
export function holdsChange(record: unknown, change: object): boolean {
  const stored = asRecord(record);
  return Object.entries(change).every(([name, value]: [string, unknown]) =>
    typeof value === "object" && value !== null && !Array.isArray(value)
      ? holdsChange(stored[name], value)
      : value === undefined || JSON.stringify(value) === JSON.stringify(stored[name]),
  );
}

/** The newest list, with what the learner has added to the opened one and without what they took out of it. */
export const changedChoice = (
  opened: readonly string[],
  chosen: readonly string[],
  newest: readonly string[],
): string[] => [
  ...newest.filter((id) => chosen.includes(id) || !opened.includes(id)),
  ...chosen.filter((id) => !opened.includes(id) && !newest.includes(id)),
];
