import { useSyncExternalStore } from "react";
import { getOfflineOwnerId, subscribeOfflineAccount } from "./offline-account";
import { useUserId } from "./use-user-id";

/** Whose downloads, positions and queued work are shown; nobody's while it is unknown. */
export function useContentOwnerId() {
  const offlineOwnerId = useSyncExternalStore(subscribeOfflineAccount, getOfflineOwnerId);
  return useUserId() ?? offlineOwnerId;
}
