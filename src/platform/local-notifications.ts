import type { LocalNotifications } from "./local-notifications-contract";

type Service = typeof import("expo-notifications");
let service: Promise<Service> | undefined;

/** The module is heavy, so it is loaded when a reminder is first set. */
function load() {
  service ??= import("expo-notifications").then((notifications) => {
    // Without this a reminder that arrives while the app is open would not be shown at all.
    notifications.setNotificationHandler({
      handleNotification: async () => ({
        shouldShowBanner: true,
        shouldShowList: true,
        shouldPlaySound: true,
        shouldSetBadge: false,
      }),
    });
    return notifications;
  });
  return service;
}

export const localNotifications: LocalNotifications = {
  async allowed() {
    const notifications = await load();
    const { granted } = await notifications.getPermissionsAsync();
    return granted || (await notifications.requestPermissionsAsync()).granted;
  },
  async scheduleDaily({ title, body, data, hour, channel }) {
    const notifications = await load();
    await notifications.setNotificationChannelAsync(channel.id, {
      name: channel.name,
      importance: notifications.AndroidImportance.DEFAULT,
      sound: "default",
    });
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
  cancel: async (id) => (await load()).cancelScheduledNotificationAsync(id),
  async scheduled() {
    const requests = await (await load()).getAllScheduledNotificationsAsync();
    return requests.map(({ identifier, content }) => ({ id: identifier, data: content.data }));
  },
};
