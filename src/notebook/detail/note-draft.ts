import { z } from "zod";
import { storedValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { useUserId } from "@/server/session/use-user-id";
import type { NoteRef } from "../queries";

const draftSchema = z.object({
  text: z.string(),
  /** What the server held when the learner began to write. */
  base: z.string(),
});

/**
 * What the learner has written about a note and the server does not have yet. It stays on the device when the screen
 * closes, the app ends or the session expires.
 */
export function useNoteDraft({ itemType, id }: NoteRef) {
  const userId = useUserId();
  const stored = storedValue({
    key: `brimvex.note-draft:${itemType}:${id}:${userId}`,
    name: "note draft",
    parse: (text) => draftSchema.parse(JSON.parse(text)),
  });
  const { value: draft, isReading } = useStore(stored);
  return { draft, isPending: isReading, keep: stored.set, latest: () => stored.getState().value };
}

export type NoteDraftState = ReturnType<typeof useNoteDraft>;
