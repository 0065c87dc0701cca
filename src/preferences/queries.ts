import { trpcClient } from "@/server/transport/procedure-client";
import { createClientSettingsApi } from "./client-settings-api";
import { createClientSettingsQueries } from "./client-settings-sync";

/** The app's road to the settings that all clients of the account share. */
const clientSettingsApi = createClientSettingsApi({
  get: (input, signal) => trpcClient.clientSettings.get.query(input, { signal }),
  patch: (input) => trpcClient.clientSettings.patch.mutate(input),
});

export const { read: readMobileClientSettings, patch: patchMobileClientSettings } = clientSettingsApi;

export const { clientSettingsQuery, clientSettingsSave } = createClientSettingsQueries(clientSettingsApi);
