import { useSyncExternalStore } from "react";
import { authClient } from "./auth-client";
import { getOfflineOwnerId, subscribeOfflineAccount } from "./offline-account";

/** Whose downloads, positions and queued work are shown; nobody's while it is unknown. */
export function useContentOwnerId() {
  const offlineOwnerId = useSyncExternalStore(subscribeOfflineAccount, getOfflineOwnerId);
  return authClient.useSession().data?.user.id ?? offlineOwnerId;
}
