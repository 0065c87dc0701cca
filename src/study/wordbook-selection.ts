import { useQuery } from "@tanstack/react-query";
import { z } from "zod";
import { wordbookKeySchema } from "@/model/wordbooks";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { trpcClient } from "@/server/transport/procedure-client";

const selectionSchema = z.looseObject({ wordbookKey: wordbookKeySchema.nullish() });

/** The wordbook that the learner studies; it can change on another screen or device. */
export function useWordbookSelection(userId: string | undefined) {
  const selection = useQuery({
    queryKey: ["mobile", "fsrs-book", userId],
    queryFn: async () => selectionSchema.parse(await trpcClient.wordbooks.selection.query()),
    enabled: userId !== undefined,
  });
  useStudyRefresh(selection.refetch, userId !== undefined);
  return selection;
}
export type WordbookSelection = ReturnType<typeof useWordbookSelection>;
