import { useQueryClient } from "@tanstack/react-query";
import type { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import type { ZavChat } from "../engine/chat";
import { voiceCapabilitiesQuery } from "../voice/voice-api";

type Settings = Pick<ReturnType<typeof useMobileZavSettings>, "settings" | "userId">;

/**
 * Models, credits, settings and voices are asked for in one request and fail together. Whichever of them the learner
 * asks for again, the others come along.
 */
export function useReadAgain(
  { modelsError, refetchModels, credits }: ZavChat,
  { settings, userId }: Settings,
) {
  const cache = useQueryClient();
  return () => {
    if (modelsError) refetchModels();
    if (credits.error) void credits.retry();
    if (settings.isError) void settings.refetch();
    const { queryKey } = voiceCapabilitiesQuery(userId);
    void cache.refetchQueries({ queryKey, exact: true, predicate: ({ state }) => state.status === "error" });
  };
}
