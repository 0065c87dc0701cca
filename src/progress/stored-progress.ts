import { z } from "zod";
import { type MediaProgressItem, mediaProgressItemSchema } from "./media-progress-item";

const storedItems = z.array(z.unknown());

/** The positions in a stored text. An unreadable one is left out: it must not cost the learner the others. */
export function parseStoredProgress(text: string | null | undefined): MediaProgressItem[] {
  if (!text) return [];
  try {
    return storedItems.parse(JSON.parse(text)).flatMap((stored) => {
      const item = mediaProgressItemSchema.safeParse(stored);
      if (!item.success) console.warn("Could not load pending media progress", item.error);
      return item.data ?? [];
    });
  } catch (error) {
    console.warn("Could not load pending media progress", error);
    return [];
  }
}
