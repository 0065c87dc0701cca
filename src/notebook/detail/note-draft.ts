import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { useSyncExternalStore } from "react";
import { z } from "zod";
import { readSetting, removeSetting, writeSetting } from "@/platform/settings-store";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useUserId } from "@/server/session/use-user-id";
import type { NoteRef } from "../queries";

const draftSchema = z.object({
  text: z.string(),
  /** What the server held when the learner began to write. */
  base: z.string(),
});
type NoteDraft = z.infer<typeof draftSchema>;

const storageKey = ({ itemType, id }: NoteRef, userId: string | undefined) =>
  `brimvex.note-draft:${itemType}:${id}:${userId}`;

async function readDraft(key: string): Promise<NoteDraft | null> {
  const stored = await readSetting(key);
  try {
    return draftSchema.parse(JSON.parse(stored ?? "null"));
  } catch {
    return null;
  }
}

/**
 * What the learner has written about a note and the server does not have yet. It stays on the device when the screen
 * closes, the app ends or the session expires.
 */
export function useNoteDraft(note: NoteRef) {
  const cache = useQueryClient();
  const userId = useUserId();
  const storedUnder = storageKey(note, userId);
  const query = queryOptions({
    queryKey: mobileQueryKeys.noteDraft(note.itemType, note.id, userId),
    queryFn: () => readDraft(storedUnder),
    staleTime: "static",
  });
  const { isPending } = useQuery(query);
  const latest = () => cache.getQueryData(query.queryKey);
  // A query tells of its data a moment late. A field that gets its text back late lets the caret jump and letters go.
  const draft = useSyncExternalStore(cache.getQueryCache().subscribe, latest, latest);
  const keep = (draft: NoteDraft | null) => {
    cache.setQueryData(query.queryKey, draft);
    // The text stays in memory, and the next letter writes it again.
    (draft ? writeSetting(storedUnder, JSON.stringify(draft)) : removeSetting(storedUnder)).catch(() => {});
  };
  return { draft: draft ?? undefined, isPending, keep, latest };
}

export type NoteDraftState = ReturnType<typeof useNoteDraft>;
