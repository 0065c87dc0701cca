import type { NotificationResponse } from "expo-notifications";
import { loadNotificationLibrary } from "./notification-library";

export type NotificationTap = { key: string; data: unknown };

const toTap = (response: NotificationResponse): NotificationTap => ({
  key: `${response.notification.request.identifier}@${response.notification.date}`,
  data: response.notification.request.content.data,
});

/**
 * The tap that opened the app, if any, and those that follow. The module is heavy and its first use may ask the
 * system, so it is loaded when a signed-in learner can act on a tap, not at start.
 */
export async function loadNotificationTaps() {
  const notifications = await loadNotificationLibrary();
  return {
    last() {
      const response = notifications.getLastNotificationResponse();
      return response ? toTap(response) : null;
    },
    clearLast: () => notifications.clearLastNotificationResponse(),
    subscribe(listener: (tap: NotificationTap) => void) {
      const subscription = notifications.addNotificationResponseReceivedListener((response) =>
        listener(toTap(response)),
      );
      return () => subscription.remove();
    },
  };
}
