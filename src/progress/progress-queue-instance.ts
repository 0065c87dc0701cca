import { randomUUID } from "expo-crypto";
import { useEffect } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { queryClient } from "@/server/cache/query-client";
import { getAuthStatus } from "@/server/session/auth-status";
import type { MediaProgressItem } from "./media-progress-item";
import { MediaProgressQueue } from "./media-progress-queue";
import { MediaProgressSync } from "./media-progress-sync";
import { progressConnection } from "./progress-connection";

type KeepSaved = (ownerId: string, item: MediaProgressItem, updatedAt: string) => Promise<unknown>;

const keepers = new Set<KeepSaved>();

/** Hands over each position that the server took, with the version that it made, before the queue forgets it. */
export const onProgressSaved = (keep: KeepSaved) => void keepers.add(keep);

const queue = new MediaProgressQueue({ read: readSetting, write: writeSetting }, randomUUID, (...saved) =>
  Promise.all([...keepers].map((keep) => keep(...saved))),
);

const sync = new MediaProgressSync({
  queue,
  queryClient,
  connection: progressConnection,
  isAuthenticated: () => getAuthStatus() === "authenticated",
  appState: { isActive: isAppActive, subscribe: subscribeAppActive },
});

export const recordMediaProgress = sync.recordMediaProgress.bind(sync);
export const recordReaderPosition = sync.recordReaderPosition.bind(sync);
export const stageReaderPosition = sync.stageReaderPosition.bind(sync);
export const saveStagedReaderPosition = sync.saveStagedReaderPosition.bind(sync);

export const isOwnEpisodeProgress = queue.isOwnEpisodeProgress.bind(queue);
export const isProgressSaved = queue.isSaved.bind(queue);
export const forgetPendingProgress = queue.forget.bind(queue);
export const pendingMediaProgress = queue.latest.bind(queue);
export const resumeReaderProgressSession = queue.readerSessionFor.bind(queue);
export const isReaderPositionStaged = queue.isPersisted.bind(queue);

/** Keeps the owner's queue flushed while the calling component is mounted. */
export function useMediaProgressSync(ownerId: string | undefined) {
  useEffect(() => (ownerId ? sync.start(ownerId) : undefined), [ownerId]);
}
