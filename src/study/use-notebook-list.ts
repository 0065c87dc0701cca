import { useQueryClient } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import { keepFirstNotes, useMobileNotesQuery } from "@/notebook/notes";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { pageSize } from "@/server/data/list-requests";
import type { NotebookChoice } from "./use-notebook-choice";

/** The chosen notes. A notebook may hold thousands: behind another screen nothing of it is read. */
export function useNotebookList({ query }: NotebookChoice) {
  const cache = useQueryClient();
  const inView = useIsFocused();
  const notes = useMobileNotesQuery({ ...query, enabled: inView });
  useStudyRefresh(() => notes.refetch({ cancelRefetch: false }));

  const lastSeen = useRef(0);
  // The list is read anew when the learner is back: as far as they had come, and a page more for what has moved down.
  const leave = useEffectEvent(() =>
    keepFirstNotes(cache, query, Math.floor(lastSeen.current / pageSize) + 2),
  );
  useEffect(() => (inView ? () => leave() : undefined), [inView]);

  const seen = (rows: readonly { index: number | null }[]) => {
    lastSeen.current = rows.at(-1)?.index ?? lastSeen.current;
  };
  return { notes, seen };
}
