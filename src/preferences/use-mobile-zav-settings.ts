import { useQuery, useQueryClient } from "@tanstack/react-query";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUserId } from "@/server/session/use-user-id";
import { defaultSyncedClientSettings } from "./client-settings-record";
import { useKeptClientSettings } from "./kept-client-settings";
import { clientSettingsQuery, clientSettingsSave } from "./queries";

/** The whole settings record, for the screens that show more of it than the languages. */
export function useMobileZavSettings() {
  const cache = useQueryClient();
  const userId = useUserId();
  const settings = useQuery(clientSettingsQuery(userId));
  const patch = useSingleMutation(clientSettingsSave(cache));
  // Several parts of a screen ask on the same occasion, and one request serves them all.
  useStudyRefresh(() =>
    cache.invalidateQueries({ queryKey: mobileQueryKeys.clientSettings }, { cancelRefetch: false }),
  );
  const { kept, keep } = useKeptClientSettings();
  const known = settings.isSuccess ? settings.data.settings : (kept ?? defaultSyncedClientSettings);
  return { settings, known, keep, patch, userId };
}
