/*
 * Checks column counts on both sides of each switch, such as 535 and 536.
 */
import { contentColumnCount } from "./layout";

test.each([
  [-40, 1],
  [0, 1],
  [535, 1],
  [536, 2],
  [811, 2],
  [812, 3],
  [5000, 3],
])("a content width of %d holds %d columns of cards", (width, columns) => {
  expect(contentColumnCount(width)).toBe(columns);
});
