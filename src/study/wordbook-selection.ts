import { useQuery } from "@tanstack/react-query";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { wordbookSelectionQuery } from "./queries";

/** The wordbook that the learner studies; it can change on another screen or device. */
export function useWordbookSelection(userId: string | undefined) {
  const selection = useQuery(wordbookSelectionQuery(userId));
  useStudyRefresh(selection.refetch, userId !== undefined);
  return selection;
}
export type WordbookSelectionState = ReturnType<typeof useWordbookSelection>;
