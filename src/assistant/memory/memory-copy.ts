/*
 * Chooses the wording for memory statuses and deletions. Callers pass either a language name,
 * which is looked up in the translations, or a screen's localizer, which is handed the Chinese and
 * English texts; both ways go through one helper and the same keys.
 */
import { zavEnUS, zavZhCN } from "@/i18n/assistant/zav-copy";
import { getZavTranslation } from "@/i18n/assistant/zav-translation";
import type { ZavMemoryChange, ZavMemoryClaim } from "./memory-records";

/** The localizer of a screen, or a language by name. */
type CopySource = ((chinese: string, english?: string) => string) | string;

const chinese = zavZhCN.zav.memorySettings;
const english = zavEnUS.zav.memorySettings;

const textOf = (key: keyof typeof chinese, source: CopySource) =>
  typeof source === "string"
    ? getZavTranslation(source).t(`zav.memorySettings.${key}`)
    : source(chinese[key], english[key]);

/** Whether a goal or preference is in use. */
export function getClaimStatus(
  { status, expiresAt }: Pick<ZavMemoryClaim, "status" | "expiresAt">,
  enabled: boolean,
  source: CopySource,
) {
  // The order matters: an invalid claim reads as inactive even when its date has passed, and
  // expiry outranks the memory switch.
  if (status === "invalid") return textOf("inactive", source);
  // A missing date means no expiry. An unreadable one parses to NaN, which compares as false, so
  // it does not expire either.
  if (expiresAt && Date.parse(expiresAt) <= Date.now()) return textOf("expired", source);
  return textOf(enabled ? "active" : "saved", source);
}

export const changeFailed = ["操作失败，请重试。", "Could not save this change. Please retry."] as const;

const deletionTexts = {
  forgetClaim: ["deleteThisGoalOrPreference", "relatedDiscussionSummariesWillRemainDelete"],
  forgetEvent: ["deleteThisDiscussionSummary", "chatMessagesAndAnyEvidenceUsed"],
  clear: ["clearAllMemory2", "thisPermanentlyDeletesSavedMemoriesChat"],
} as const;

/** What a deletion takes away, and what it leaves. */
export function getMemoryDeletionCopy({ type }: Pick<ZavMemoryChange, "type">, source: CopySource) {
  // Types without a text of their own fall back to the one for clearing.
  const known = type === "forgetClaim" || type === "forgetEvent" ? type : "clear";
  const [title, description] = deletionTexts[known];
  return { title: textOf(title, source), description: textOf(description, source) };
}
