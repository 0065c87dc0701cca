/*
 * Checks, for each language, that the control names quoted in the review guide match the app's own
 * localized copy, so that renaming a control without updating its guide fails here.
 */
import { localizeMobileCopy } from "@/i18n/localizer";
import { reviewGuides } from "@/i18n/review-guide/review-guides";

test.each(Object.entries(reviewGuides))("the %s guide calls each control what it says", (language, guide) => {
  const label = (copy: string) => localizeMobileCopy(copy, language);
  const { ratings, faq, diagrams, steps } = guide;
  expect([ratings.again, ratings.hard, ratings.good, ratings.easy].map(({ title }) => title)).toEqual(
    ["忘记了", "困难", "记得", "简单"].map(label),
  );
  expect(diagrams.rating.reveal).toBe(label("显示答案"));
  expect(guide.dailyTitle).toBe(label("今日学习"));
  // The arrow belongs to the label but not to running text, so it is cut off before the search.
  expect(steps.choose.body).toContain(label("学习新词 →").replace(" →", ""));
  expect(guide.fullTitle).toBe(label("四个按钮"));
  expect(guide.fullBody).toContain(label("学习偏好"));
  expect(faq.day.question).toContain(label("今天跳过"));
  expect(faq.states.answer).toContain(label("标记掌握"));
  expect(faq.states.question).toContain(label("学习中"));
});
