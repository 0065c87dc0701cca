/*
 * Builds one progress queue over the settings store and one sync that sends from it, then hands
 * out their methods as plain functions. Both are made when the module loads, so its importers
 * share the same pending positions.
 */
import { useEffect } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { queryClient } from "@/server/cache/query-client";
import { getAuthStatus } from "@/server/session/auth-status";
import { MediaProgressQueue } from "./media-progress-queue";
import { MediaProgressSync } from "./media-progress-sync";
import { progressConnection } from "./progress-connection";

const queue = new MediaProgressQueue({ read: readSetting, write: writeSetting });

const sync = new MediaProgressSync({
  queue,
  queryClient,
  connection: progressConnection,
  // A function and not a value, so the status is read whenever the sync asks instead of being
  // fixed at load time.
  isAuthenticated: () => getAuthStatus() === "authenticated",
  appState: { isActive: isAppActive, subscribe: subscribeAppActive },
});

/**
 * Bound, because a method taken off its object loses `this` when it is called as a plain function.
 */
export const recordMediaProgress = sync.recordMediaProgress.bind(sync);
export const stageReaderPosition = sync.stageReaderPosition.bind(sync);
export const saveStagedReaderPosition = sync.saveStagedReaderPosition.bind(sync);

export const onProgressSaved = queue.onSaved.bind(queue);
export const isOwnEpisodeProgress = queue.isOwnEpisodeProgress.bind(queue);
export const isProgressSaved = queue.isSaved.bind(queue);
export const forgetPendingProgress = queue.forget.bind(queue);
export const pendingMediaProgress = queue.latest.bind(queue);
export const resumeReaderProgressSession = queue.readerSessionFor.bind(queue);
export const isReaderPositionStaged = queue.isPersisted.bind(queue);

/** Keeps the owner's queue flushed while the calling component is mounted. */
export function useMediaProgressSync(ownerId: string | undefined) {
  // What `start` returns becomes the effect's cleanup, which React runs on unmount and before it
  // starts again for a changed owner.
  useEffect(() => (ownerId ? sync.start(ownerId) : undefined), [ownerId]);
}
