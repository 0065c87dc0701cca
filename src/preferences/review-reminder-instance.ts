/*
 * Joins the reminder logic to the device's notifications, the settings store and the app's
 * translations, and exports the resulting functions for the app to use.
 */
import { localizeMobileCopy } from "@/i18n/localizer";
import { i18n } from "@/i18n/runtime";
import { localNotifications } from "@/platform/local-notifications";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { createReviewReminder } from "./review-reminder";

export const { readReviewReminderHour, scheduleReviewReminder, cancelForgottenReminder } =
  createReviewReminder({
    notifications: localNotifications,
    read: readSetting,
    write: writeSetting,
    // The language is read at each call, so a text follows the language of that moment.
    copy: (text) => localizeMobileCopy(text, i18n.language),
  });
