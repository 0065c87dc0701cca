export type DailyNotification = {
  title: string;
  body: string;
  data: Record<string, unknown>;
  /** On the device's clock. */
  hour: number;
  channel: { id: string; name: string };
};

export type ScheduledNotification = { id: string; data: unknown };

/** Notifications that the device shows by itself. */
export type LocalNotifications = {
  /** Asks the learner where that is still possible. */
  allowed: () => Promise<boolean>;
  /** Completes with the identifier that cancels it. */
  scheduleDaily: (notification: DailyNotification) => Promise<string>;
  cancel: (id: string) => Promise<void>;
  scheduled: () => Promise<ScheduledNotification[]>;
};
