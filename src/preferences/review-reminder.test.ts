/*
 * Checks the daily review reminder against a device kept in memory, where a chosen step can be
 * made to fail. The tests compare two things that must agree: the hours really scheduled and the
 * hour that the settings report. They cover changing the hour, turning the reminder off, a refused
 * permission and a reminder whose hour has been lost.
 */
import type { DailyNotification } from "@/platform/local-notifications-contract";
import { createReviewReminder, parseStoredReviewReminderHour } from "./review-reminder";

// Whole hours from 0 to 23 count, with spaces around them or a leading zero; anything else reads
// as no reminder.
test.each([
  ["20", 20],
  [" 07 ", 7],
  ["0", 0],
  ["24", null],
  ["-1", null],
  ["7.5", null],
  ["", null],
  [null, null],
])("the stored hour %j reads as %j", (text, hour) => {
  expect(parseStoredReviewReminderHour(text)).toBe(hour);
});

/**
 * Builds a fresh device for each test. Its maps stand for the settings store and the system's list
 * of notifications, and "steps" records the order of the changes.
 */
function createDevice() {
  const stored = new Map<string, string>();
  const scheduled = new Map<string, DailyNotification>();
  const steps: string[] = [];
  const device = { allowed: true, failAt: "", stored, scheduled, steps };
  let count = 0;
  // Each change calls this before it touches a map, so a failed step leaves its map as it was.
  const step = (name: string) => {
    steps.push(name);
    if (device.failAt === name) {
      // The failure happens once only. The steps that restore the old state may have the same
      // name, and have to succeed.
      device.failAt = "";
      throw new Error(`${name} failed`);
    }
  };
  const reminder = createReviewReminder({
    notifications: {
      allowed: async () => device.allowed,
      async scheduleDaily(notification) {
        step("schedule");
        count += 1;
        scheduled.set(`n${count}`, notification);
        // Each notification gets a new identifier, so an old and a new reminder can stand side by
        // side during a change.
        return `n${count}`;
      },
      async cancel(id) {
        step("cancel");
        scheduled.delete(id);
      },
      scheduled: async () => [...scheduled].map(([id, { data }]) => ({ id, data })),
    },
    read: async (key) => stored.get(key) ?? null,
    async write(key, value) {
      // Two values are stored under separate keys, and the ending tells which is written, so that
      // either can fail alone.
      step(key.endsWith("hour") ? "write hour" : "write identifier");
      stored.set(key, value);
    },
    // Texts pass through unchanged, so a test can expect an error message word for word.
    copy: (text) => text,
  });
  /** When the device will really remind. */
  const hours = () => [...scheduled.values()].map(({ hour }) => hour);
  return { device, reminder, hours };
}

test("another hour replaces the reminder without a moment in which there is none", async () => {
  const { device, reminder, hours } = createDevice();
  await reminder.scheduleReviewReminder(20);
  // Forgets the steps of the first call, so that the order below is that of the replacement alone.
  device.steps.length = 0;
  await reminder.scheduleReviewReminder(9);
  expect(hours()).toEqual([9]);
  // The new reminder has to be there before the old one is cancelled.
  expect(device.steps.indexOf("schedule")).toBeLessThan(device.steps.indexOf("cancel"));
  await reminder.scheduleReviewReminder(null);
  expect(hours()).toEqual([]);
  expect(await reminder.readReviewReminderHour()).toBeNull();
});

// Each row breaks another step of the change from 20 to 9. Whatever was done before the failure
// has to be undone, in the schedule and in the store.
test.each(["schedule", "write identifier", "write hour", "cancel"])(
  "when a change fails at: %s, the old reminder stays, and is what the settings show",
  async (failAt) => {
    const { device, reminder, hours } = createDevice();
    await reminder.scheduleReviewReminder(20);
    device.failAt = failAt;
    await expect(reminder.scheduleReviewReminder(9)).rejects.toThrow(`${failAt} failed`);
    expect(hours()).toEqual([20]);
    expect(await reminder.readReviewReminderHour()).toBe(20);
  },
);

test.each(["write identifier", "write hour", "cancel"])(
  "when turning it off fails at: %s, it is still on, and shown so",
  async (failAt) => {
    const { device, reminder, hours } = createDevice();
    await reminder.scheduleReviewReminder(20);
    device.failAt = failAt;
    await expect(reminder.scheduleReviewReminder(null)).rejects.toThrow(`${failAt} failed`);
    // An hour cleared before the failure has to be back as well, or the settings would show "off"
    // while the device still reminds.
    expect(hours()).toEqual([20]);
    expect(await reminder.readReviewReminderHour()).toBe(20);
  },
);

test("a refused permission changes nothing", async () => {
  const { device, reminder, hours } = createDevice();
  device.allowed = false;
  await expect(reminder.scheduleReviewReminder(20)).rejects.toThrow("通知权限未开启");
  // Neither the schedule nor the store may have been touched.
  expect([hours(), device.stored.size]).toEqual([[], 0]);
});

test("a reminder whose hour is not remembered goes, and no other notification", async () => {
  const { device, reminder, hours } = createDevice();
  await reminder.scheduleReviewReminder(20);
  await reminder.cancelForgottenReminder();
  // While the hour is remembered, the call leaves the reminder alone.
  expect(hours()).toEqual([20]);
  // Now the device still holds the reminder for 20, but its hour and identifier are gone from the
  // store.
  device.stored.clear();
  // Its empty data doesn't mark it as a review reminder, so it must survive; its hour, 7, tells
  // the two apart.
  const other = { title: "", body: "", data: {}, hour: 7, channel: { id: "", name: "" } };
  device.scheduled.set("other", other);
  await reminder.cancelForgottenReminder();
  expect(hours()).toEqual([7]);
});
