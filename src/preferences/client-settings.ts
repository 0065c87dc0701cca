import { trpcClient } from "@/server/transport/procedure-client";
import { createClientSettingsApi } from "./client-settings-api";

/** The app's road to the settings that all clients of the account share. */
export const clientSettingsApi = createClientSettingsApi({
  get: (input, signal) => trpcClient.clientSettings.get.query(input, { signal }),
  patch: (input) => trpcClient.clientSettings.patch.mutate(input),
});

export const { read: readMobileClientSettings, patch: patchMobileClientSettings } = clientSettingsApi;
