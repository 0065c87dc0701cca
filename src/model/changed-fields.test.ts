/*
 * Covers the three helpers that keep a form from overwriting newer changes: finding what differs,
 * checking whether a record already holds it, and merging lists.
 */
import { changedChoice, changedFields, holdsChange } from "./changed-fields";

test("a form gives only the fields that differ from the record", () => {
  const record = { title: "Soup", level: "A2", tags: ["food"], cover: null as string | null };
  // The tags are a new array with the same content, which counts as unchanged because values
  // compare by their text.
  expect(changedFields(record, { ...record, tags: ["food"] })).toEqual({});
  expect(changedFields(record, { ...record, title: "", tags: [], cover: "pot.jpg" })).toEqual({
    title: "",
    tags: [],
    cover: "pot.jpg",
  });
});

test.each([
  [{ level: "A2", tags: ["food"], cover: undefined }, true],
  [{ format: { size: 18 } }, true],
  [{ level: "A2", format: { size: 20 } }, false],
  [{ tags: [] }, false],
  [{ cover: null }, false],
])("a record holds the change %j: %s", (change, held) => {
  // The change that names only size 18 is held although the record also has a font.
  const record = { level: "A2", tags: ["food"], cover: "pot.jpg", format: { size: 18, font: "sans" } };
  expect(holdsChange(record, change)).toBe(held);
});

// Columns are the opened, chosen, newest and saved lists. In the first row "a" was removed
// elsewhere and stays gone, "d" was added elsewhere and stays, and the learner's "c" goes to the
// end.
test.each([
  ["another device's additions and removals stay", ["a", "b"], ["a", "b", "c"], ["b", "d"], ["b", "d", "c"]],
  ["what was taken out goes, also when it moved", ["a", "b"], ["b"], ["b", "c", "a"], ["b", "c"]],
  ["what both added stands once", ["a"], ["a", "b"], ["b", "a"], ["b", "a"]],
  ["an untouched choice is the newest one", ["a"], ["a"], [], []],
])("%s", (_, opened, chosen, newest, saved) => {
  expect(changedChoice(opened, chosen, newest)).toEqual(saved);
});
