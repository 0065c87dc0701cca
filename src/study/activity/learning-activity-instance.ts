/*
 * Creates the activity manager that its importers share, wired to random ids, the settings store
 * and the server; loading begins on import.
 */
import { randomUUID } from "expo-crypto";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { LearningActivityManager } from "./learning-activity-manager";
import { submitLearningActivityCheckpoint } from "./learning-activity-submission";

/**
 * Each write stores the whole list, so a second manager on this key would overwrite this one's
 * sessions.
 */
export const learningActivityManager = new LearningActivityManager({
  createSessionId: randomUUID,
  storageKey: "brimvex.learning-activity.v1",
  storage: { getItem: readSetting, setItem: writeSetting },
  submit: submitLearningActivityCheckpoint,
});
