/*
 * Schedules the device's daily notifications through a library that is loaded on demand by each
 * method. The identifier from scheduling is the one that `scheduled` lists and `cancel` takes.
 */
import type { LocalNotifications } from "./local-notifications-contract";
import { loadNotificationLibrary } from "./notification-library";

export const localNotifications: LocalNotifications = {
  async allowed() {
    const notifications = await loadNotificationLibrary();
    const { granted } = await notifications.getPermissionsAsync();
    // The learner is asked only if permission has not been granted yet.
    return granted || (await notifications.requestPermissionsAsync()).granted;
  },
  async scheduleDaily({ title, body, data, hour, channel }) {
    const notifications = await loadNotificationLibrary();
    // Comes before scheduling, because Android shows a notification only through a channel that
    // exists.
    await notifications.setNotificationChannelAsync(channel.id, {
      name: channel.name,
      importance: notifications.AndroidImportance.DEFAULT,
      sound: "default",
    });
    // Fires on the full hour: an `hour` of 8 means 8:00 each day.
    return notifications.scheduleNotificationAsync({
      content: { title, body, data, sound: "default" },
      trigger: {
        type: notifications.SchedulableTriggerInputTypes.DAILY,
        hour,
        minute: 0,
        channelId: channel.id,
      },
    });
  },
  cancel: async (id) => (await loadNotificationLibrary()).cancelScheduledNotificationAsync(id),
  async scheduled() {
    const requests = await (await loadNotificationLibrary()).getAllScheduledNotificationsAsync();
    return requests.map(({ identifier, content }) => ({ id: identifier, data: content.data }));
  },
};
