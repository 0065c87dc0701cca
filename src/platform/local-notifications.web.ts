import type { LocalNotifications, ScheduledNotification } from "./local-notifications-contract";

// A page cannot schedule anything. It keeps the list, so that the settings can be tried, and asks for the same permission.
let list: ScheduledNotification[] = [];

export const localNotifications: LocalNotifications = {
  async allowed() {
    if (typeof Notification === "undefined") return false;
    return Notification.permission === "granted" || (await Notification.requestPermission()) === "granted";
  },
  async scheduleDaily({ data }) {
    const id = crypto.randomUUID();
    list = [...list, { id, data }];
    return id;
  },
  async cancel(id) {
    list = list.filter((notification) => notification.id !== id);
  },
  scheduled: async () => list,
};
