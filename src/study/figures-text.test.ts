import { bucketLabel, studyDuration } from "./figures-text";

test.each([
  [59, "0 分钟"],
  [3599, "59 分钟"],
  [3600, "1 小时 0 分钟"],
  [5400, "1 小时 30 分钟"],
])("%s seconds", (seconds, text) => {
  expect(studyDuration(seconds)).toBe(text);
});

test.each([
  ["2026-04-02", "4/2"],
  ["2026-04", "2026/04"],
  ["week 14", "week 14"],
])("the bucket %s", (bucket, label) => {
  expect(bucketLabel(bucket)).toBe(label);
});
