import { useRouter } from "expo-router";
import { useEffect } from "react";
import { loadNotificationTaps, type NotificationTap } from "@/platform/notification-taps";
import { getReviewNotificationPathname } from "@/preferences/review-notification";
import { cancelForgottenReminder } from "@/preferences/review-reminder-instance";
import type { AuthStatus } from "@/server/session/auth-status";

/** Opens the review when its reminder is tapped, also when that tap started the app. */
export function useReviewReminderTaps(status: AuthStatus) {
  const router = useRouter();
  useEffect(() => {
    if (status !== "authenticated") return;
    let active = true;
    let unsubscribe = () => {};
    // The system reports a tap that started the app both as the last one and through the listener.
    const opened = new Set<string>();
    const start = async () => {
      const taps = await loadNotificationTaps();
      if (!active) return;
      const open = (tap: NotificationTap) => {
        const pathname = getReviewNotificationPathname(tap.data);
        if (!active || !pathname || opened.has(tap.key)) return;
        opened.add(tap.key);
        // A review that is open goes on: no second one above it.
        router.navigate(pathname);
        taps.clearLast();
      };
      const last = taps.last();
      if (last) open(last);
      unsubscribe = taps.subscribe(open);
      // Here, because the heavy module that it needs has just been loaded.
      await cancelForgottenReminder();
    };
    start().catch(() => {});
    return () => {
      active = false;
      unsubscribe();
    };
  }, [status, router]);
}
