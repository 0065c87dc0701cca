import { z } from "zod";
import { type MediaProgressItem, mediaProgressItemSchema } from "./media-progress-item";

/** What the server has taken of an item; its key is that of the queue. */
const savedVersionSchema = z.object({
  kind: z.literal("saved"),
  key: z.string(),
  updatedAt: z.iso.datetime(),
});

const entryListSchema = z.array(z.unknown());
const storedEntrySchema = z.discriminatedUnion("kind", [mediaProgressItemSchema, savedVersionSchema]);

/** Far more than anybody keeps copies of on a phone. */
const savedVersionLimit = 200;

export const storedVersions = (saved: ReadonlyMap<string, string>) =>
  JSON.stringify(
    [...saved].slice(-savedVersionLimit).map(([key, updatedAt]) => ({ kind: "saved", key, updatedAt })),
  );

function entriesOf(text: string | null | undefined) {
  try {
    return text ? entryListSchema.parse(JSON.parse(text)) : [];
  } catch (error) {
    console.warn("Could not load pending media progress", error);
    return [];
  }
}

/** An entry that cannot be read is left out: it must not cost the learner the others. */
export function parseStoredProgress(positions: string | null | undefined, versions?: string | null) {
  const items: MediaProgressItem[] = [];
  const saved = new Map<string, string>();
  // Earlier builds kept the versions among the positions.
  for (const stored of [...entriesOf(positions), ...entriesOf(versions)]) {
    const { data: entry, error } = storedEntrySchema.safeParse(stored);
    if (!entry) console.warn("Could not load pending media progress", error);
    else if (entry.kind === "saved") saved.set(entry.key, entry.updatedAt);
    else items.push(entry);
  }
  return { items, saved };
}
export type StoredProgress = ReturnType<typeof parseStoredProgress>;
