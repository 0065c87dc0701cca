import type { LocalNotifications } from "@/platform/local-notifications-contract";
import { getReviewNotificationPathname } from "./review-notification";

const hourKey = "brimvex.review-reminder.hour";
const identifierKey = "brimvex.review-reminder.identifier";

type Services = {
  notifications: LocalNotifications;
  read: (key: string) => Promise<string | null>;
  write: (key: string, value: string) => Promise<void>;
  /** Chinese copy in the interface language of this moment: the system keeps the texts as they are. */
  copy: (text: string) => string;
};

export function parseStoredReviewReminderHour(text: string | null) {
  const digits = text?.trim() ?? "";
  return /^(0?\d|1\d|2[0-3])$/.test(digits) ? Number(digits) : null;
}

/** The one daily reminder of this device, whoever is signed in. */
export function createReviewReminder({ notifications, read, write, copy }: Services) {
  const readReviewReminderHour = async () => parseStoredReviewReminderHour(await read(hourKey));

  const remember = async (identifier: string, hour: string) => {
    await write(identifierKey, identifier);
    await write(hourKey, hour);
  };

  /** All reminders but one, also those that an interrupted change has left behind. */
  async function cancelOthers(kept: string | null) {
    for (const { id, data } of await notifications.scheduled())
      if (id !== kept && getReviewNotificationPathname(data)) await notifications.cancel(id);
  }

  /** A failure leaves both the reminder and what is remembered of it as they were. */
  async function replaceBy(identifier: string | null, hour: string) {
    const before = { identifier: (await read(identifierKey)) ?? "", hour: (await read(hourKey)) ?? "" };
    try {
      await remember(identifier ?? "", hour);
      // The old one goes last, so that there is a reminder at every moment.
      await cancelOthers(identifier);
    } catch (error) {
      if (identifier) await notifications.cancel(identifier).catch(() => {});
      await remember(before.identifier, before.hour).catch(() => {});
      throw error;
    }
  }

  /** Null turns the reminder off. */
  async function scheduleReviewReminder(hour: number | null) {
    if (hour === null) {
      await replaceBy(null, "");
      return null;
    }
    if (!(await notifications.allowed())) throw new Error("通知权限未开启");
    const identifier = await notifications.scheduleDaily({
      title: copy("该复习了"),
      body: copy("打开 Brimvex，巩固今天到期的词汇和句子。"),
      data: { pathname: "/review" },
      hour,
      channel: { id: "review-reminders", name: copy("复习提醒") },
    });
    await replaceBy(identifier, String(hour));
    return identifier;
  }

  /** A phone that was set up from a backup has got the reminder of the old one, but not what is remembered of it. */
  async function cancelForgottenReminder() {
    if ((await readReviewReminderHour()) === null) await cancelOthers(null);
  }

  return { readReviewReminderHour, scheduleReviewReminder, cancelForgottenReminder };
}
