import { useCallback, useEffect, useState } from "react";
import { localizeMobileCopy } from "@/i18n/localizer";
import { i18n } from "@/i18n/runtime";
import { localNotifications } from "@/platform/local-notifications";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { createReviewReminder } from "../review-reminder";

const { readReviewReminderHour, scheduleReviewReminder } = createReviewReminder({
  notifications: localNotifications,
  read: readSetting,
  write: writeSetting,
  copy: (text) => localizeMobileCopy(text, i18n.language),
});

/** The reminder of this device, as the settings show and change it. One change at a time. */
export function useReviewReminder() {
  const [hour, setHour] = useState<number | null>(null);
  const [isLoading, setIsLoading] = useState(true);
  const [isSaving, setIsSaving] = useState(false);
  const [loadError, setLoadError] = useState(false);

  const refresh = useCallback(async () => {
    setIsLoading(true);
    setLoadError(false);
    await readReviewReminderHour().then(setHour, () => setLoadError(true));
    setIsLoading(false);
  }, []);
  useEffect(() => void refresh(), [refresh]);

  async function updateHour(next: number | null) {
    setIsSaving(true);
    const change = scheduleReviewReminder(next).then(() => setHour(next));
    await change.catch(() => {});
    setIsSaving(false);
    return change;
  }
  return { hour, isLoading, isSaving, loadError, refresh, updateHour };
}
