import { useSyncExternalStore } from "react";
import { getOfflineOwnerId, subscribeOfflineAccount } from "./offline-account";
import { useUserId } from "./use-user-id";

/** Whose downloads, records and account are shown, also after a start without the server; nobody's while it is unknown. */
export function useContentOwnerId() {
  const offlineOwnerId = useSyncExternalStore(subscribeOfflineAccount, getOfflineOwnerId);
  return useUserId() ?? offlineOwnerId;
}
