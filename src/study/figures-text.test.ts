/*
 * Checks that durations drop leftover seconds and that bucket labels follow the language.
 */
import { localizeMobileCopy } from "@/i18n/localizer";
import { bucketLabel, studyDuration } from "./figures-text";

// 3599 s is 59 whole minutes and no hour, so the hour part is left out; at 3600 s it appears, with
// its 0 minutes.
test.each([
  [59, "0 min"],
  [3599, "59 min"],
  [3600, "1 hr 0 min"],
  [5400, "1 hr 30 min"],
])("%s seconds", (seconds, text) => {
  expect(localizeMobileCopy(studyDuration(seconds), "en-US")).toBe(text);
});

// A bucket with a day gives day and month, one without gives year and month, and text that is no
// date comes back unchanged.
test.each([
  ["2026-04-12", "en-US", "4/12"],
  ["2026-04-12", "de-DE", "12.4."],
  ["2026-04", "zh-CN", "2026年4月"],
  ["week 14", "zh-CN", "week 14"],
])("the bucket %s in %s", (bucket, language, label) => {
  expect(bucketLabel(bucket, language)).toBe(label);
});
