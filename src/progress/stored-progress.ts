import { z } from "zod";
import type { MediaProgressAccount } from "./media-progress-account";
import { type MediaProgressItem, mediaProgressItemSchema } from "./media-progress-item";

/** What the server has taken of an item; its key is that of the queue. */
const savedVersionSchema = z.object({
  kind: z.literal("saved"),
  key: z.string(),
  updatedAt: z.iso.datetime(),
});

const storedEntries = z.array(z.unknown());
const storedEntrySchema = z.discriminatedUnion("kind", [mediaProgressItemSchema, savedVersionSchema]);

/** Far more than anybody keeps copies of on a phone. */
const savedVersionLimit = 200;

/** The positions that wait, and the versions that earlier ones made. */
export function storedProgress({ pending, saved }: Pick<MediaProgressAccount, "pending" | "saved">) {
  const versions = [...saved].slice(-savedVersionLimit);
  return JSON.stringify([
    ...pending.values(),
    ...versions.map(([key, updatedAt]) => ({ kind: "saved", key, updatedAt })),
  ]);
}

/** An entry that cannot be read is left out: it must not cost the learner the others. */
export function parseStoredProgress(text: string | null | undefined) {
  const items: MediaProgressItem[] = [];
  const saved = new Map<string, string>();
  if (!text) return { items, saved };
  try {
    for (const stored of storedEntries.parse(JSON.parse(text))) {
      const { data: entry, error } = storedEntrySchema.safeParse(stored);
      if (!entry) console.warn("Could not load pending media progress", error);
      else if (entry.kind === "saved") saved.set(entry.key, entry.updatedAt);
      else items.push(entry);
    }
  } catch (error) {
    console.warn("Could not load pending media progress", error);
  }
  return { items, saved };
}
