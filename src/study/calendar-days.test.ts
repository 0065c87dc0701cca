/*
 * Checks weeks and month grids at their edges, with dates built in local time as the code under
 * test reads them.
 */
import { localDateText } from "@/model/local-date";
import { monthCells, weekOf } from "./calendar-days";

test.each([
  ["a Thursday", new Date(2026, 3, 2, 23, 59), "2026-03-30", "2026-04-05"],
  ["a Sunday", new Date(2026, 3, 5), "2026-03-30", "2026-04-05"],
  ["a Monday", new Date(2026, 2, 30), "2026-03-30", "2026-04-05"],
])("the week of %s runs from Monday to Sunday", (_name, date, first, last) => {
  const week = weekOf(date).map(localDateText);
  expect([week.length, week[0], week[6]]).toEqual([7, first, last]);
});

// February 2026 opens on a Sunday, the last column, so six empty places come first. Any day of the
// month may be given.
test.each([
  ["begins on a Sunday", new Date(2026, 1, 1), 6, 28],
  ["begins on a Monday", new Date(2026, 5, 15), 0, 30],
  ["of a leap year", new Date(2028, 1, 29), 1, 29],
])("a month that %s", (_name, month, empty, days) => {
  const cells = monthCells(month);
  expect(cells.filter((cell) => cell === null)).toHaveLength(empty);
  expect(cells.at(-1)?.slice(8)).toBe(String(days));
});
