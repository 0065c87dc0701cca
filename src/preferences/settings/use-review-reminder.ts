/*
 * Keeps the reminder hour in component state, reads it on mount and changes it through the
 * reminder instance of the app.
 */
import { useCallback, useEffect, useState } from "react";
import { readReviewReminderHour, scheduleReviewReminder } from "../review-reminder-instance";

/** The reminder of this device, as the settings show and change it. One change at a time. */
export function useReviewReminder() {
  const [hour, setHour] = useState<number | null>(null);
  const [isLoading, setIsLoading] = useState(true);
  const [isSaving, setIsSaving] = useState(false);
  const [loadError, setLoadError] = useState(false);

  const refresh = useCallback(async () => {
    setIsLoading(true);
    setLoadError(false);
    // Both outcomes are handled here, so the loading state ends after a failure too.
    await readReviewReminderHour().then(setHour, () => setLoadError(true));
    setIsLoading(false);
  }, []);
  useEffect(() => void refresh(), [refresh]);

  async function updateHour(next: number | null) {
    setIsSaving(true);
    // The hour shown changes only after scheduling has succeeded.
    const change = scheduleReviewReminder(next).then(() => setHour(next));
    // Swallows the failure only for this wait, so that saving ends either way; the promise
    // returned below still rejects for the caller.
    await change.catch(() => {});
    setIsSaving(false);
    return change;
  }
  return { hour, isLoading, isSaving, loadError, refresh, updateHour };
}
