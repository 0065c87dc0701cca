// What this device keeps of an account, and how it goes when the account is deleted. It stands here and not in the
// features, because a feature may not have been loaded since the app was started.
import { Image } from "expo-image";
import { removeOfflineMaterials } from "@/library/offline/offline-materials";
import { cacheFolders } from "@/platform/cache-folders";
import { cacheFiles } from "@/platform/file-store";
import { keyValueStore } from "@/platform/key-value-store";
import { clearAllCopies } from "@/platform/picked-copies";
import { removeStoredValues } from "@/platform/stored-value";
import { forgetPendingProgress } from "@/progress/progress-queue-instance";
import { registerAccountRemains } from "@/server/session/account-remains";
import { subscribeAuthStatus } from "@/server/session/auth-status";

registerAccountRemains((userId) => removeOfflineMaterials(userId));

registerAccountRemains(async (userId) => {
  await forgetPendingProgress(userId);
  const keys = await keyValueStore.getAllKeys();
  await removeStoredValues(
    keys.filter((key) => [`:${userId}`, `.${userId}`].some((end) => key.endsWith(end))),
  );
});

registerAccountRemains(async (userId) => {
  const { learningActivityManager } = await import("@/study/activity/learning-activity-instance");
  await learningActivityManager.forget(userId);
});

registerAccountRemains(() =>
  Promise.all(Object.values(cacheFolders).map((folder) => cacheFiles.remove(folder))),
);
registerAccountRemains(() => Image.clearDiskCache());

registerAccountRemains(async (_, isLast) => {
  if (!isLast) return;
  const { scheduleReviewReminder } = await import("@/preferences/review-reminder-instance");
  await scheduleReviewReminder(null);
});

// Copies of chosen photos and files go with the session, and at each start before a screen could make new ones.
subscribeAuthStatus(() => void clearAllCopies());
