import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback } from "react";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { authClient } from "@/server/session/auth-client";
import { clientSettingsApi } from "./client-settings";
import { clientSettingsPrefix, clientSettingsQuery, clientSettingsSave } from "./client-settings-sync";

/**
 * The whole settings record for the screens that show more of it than the languages. They keep to one save at a time
 * themselves.
 */
export function useMobileZavSettings() {
  const cache = useQueryClient();
  const userId = authClient.useSession().data?.user.id;
  const settings = useQuery(clientSettingsQuery(clientSettingsApi, userId));
  const patch = useMutation(clientSettingsSave(cache, clientSettingsApi));
  const refresh = useCallback(
    // Several parts of a screen ask on the same occasion, and one request serves them all.
    () => cache.invalidateQueries({ queryKey: clientSettingsPrefix }, { cancelRefetch: false }),
    [cache],
  );
  useStudyRefresh(refresh);
  return { settings, patch, userId };
}
