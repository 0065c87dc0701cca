import { useStore } from "@/platform/use-store";
import { offlineOwnerId } from "./offline-account";
import { useUserId } from "./use-user-id";

/** Whose downloads, positions and queued work are shown; nobody's while it is unknown. */
export function useContentOwnerId() {
  const offline = useStore(offlineOwnerId);
  return useUserId() ?? offline;
}
