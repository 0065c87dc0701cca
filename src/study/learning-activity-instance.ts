/*
 * Creates the shared learning activity manager, giving it random UUIDs for sessions, the settings
 * store for its saved state and the function that submits checkpoints.
 */
import { randomUUID } from "expo-crypto";
import { readSetting, writeSetting } from "@/shell/settings-store";
import { LearningActivityManager } from "@/study/learning-activity-manager";
import { submitLearningActivityCheckpoint } from "@/study/learning-activity-submission";

export const learningActivityManager = new LearningActivityManager({
  createSessionId: randomUUID,
  storageKey: "brimvex.learning-activity.v1",
  storage: { getItem: readSetting, setItem: writeSetting },
  submit: submitLearningActivityCheckpoint,
});
