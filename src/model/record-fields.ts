/** Reads the server's records, which may lack any field or hold another type in it. Nothing here throws. */
export type LooseRecord = Record<string, unknown>;

export const asRecord = (value: unknown): LooseRecord =>
  typeof value === "object" && value !== null ? (value as LooseRecord) : {};

/** The text as it stands; a blank one counts as absent. */
export const asString = (value: unknown) => (typeof value === "string" && value.trim() ? value : undefined);

/** The number itself, or that of a record's field. */
export function asNumber(value: unknown, field?: string): number | undefined {
  if (field !== undefined) return asNumber(asRecord(value)[field]);
  return typeof value === "number" && Number.isFinite(value) ? value : undefined;
}

/** Dates travel as text; records kept on the device may hold real ones. */
export const asDate = (value: unknown) => (value instanceof Date ? value : asString(value));

export const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

export const asTexts = (value: unknown) =>
  asList(value).filter((entry): entry is string => typeof entry === "string");

/** Every paged procedure answers with its rows in `list`. */
export const listFrom = (reply: unknown) => asList(asRecord(reply).list);

type Compacted<Source> = { [Field in keyof Source]?: Exclude<Source[Field], null | undefined> };

/** Leaves out what is null or absent, so that a request names only what it asks for. */
export const compactRecord = <Source extends object>(record: Source) =>
  Object.fromEntries(
    Object.entries(record).filter(([, value]) => value !== null && value !== undefined),
  ) as Compacted<Source>;
