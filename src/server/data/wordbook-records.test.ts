/*
 * Checks how the catalogue, selection and preferences replies become one settings record, and how
 * a wordbook entry's gaps are filled. Each mapper is also given a value that must make it throw.
 */
import { mapWordbookEntry, mapWordbookSettings } from "./wordbook-records";

test("a wordbook shows the learner's share of it", () => {
  // Only the first two rows count: 2 + 1 = 3 learned words of 7 are 42.9 %, rounded to 43. An
  // unknown status or a missing total adds nothing.
  const statusCounts = [
    { learningStatus: "learning", total: 2 },
    { learningStatus: "mastered", total: 1 },
    { learningStatus: "lost", total: 9 },
    { learningStatus: "new" },
    null,
  ];
  const settings = mapWordbookSettings(
    { list: [{ key: "cet4", label: "CET-4", total: 7, statusCounts }, { label: "Mine" }] },
    { wordbookKey: "cet4" },
    { dailyNewCards: 20, options: [10, 15, 20], interestTags: ["travel", 4, "ai"] },
  );
  // The option 15 drops out, and so does the tag 4, which is no text.
  expect(settings).toMatchObject({
    batchSize: 20,
    batchSizeOptions: [10, 20],
    interestTags: ["travel", "ai"],
    selectedWordbookKey: "cet4",
  });
  expect(settings.wordbooks).toEqual([
    {
      key: "cet4",
      label: "CET-4",
      description: "移动端词书",
      total: 7,
      statusCounts: { new: 0, learning: 2, mastered: 1 },
      learned: 3,
      mastered: 1,
      progress: 43,
      selected: true,
    },
    expect.objectContaining({ key: "Mine", total: 0, progress: 0, selected: false }),
  ]);
});

test("without a daily count there are no settings, without a choice no wordbook is selected", () => {
  // A count of -1 is refused, while 0 is a valid choice.
  expect(() => mapWordbookSettings({}, {}, { dailyNewCards: -1 })).toThrow();
  expect(mapWordbookSettings({}, null, { dailyNewCards: 0 })).toMatchObject({
    selectedWordbookKey: null,
    wordbooks: [],
  });
});

test("an entry's stored line breaks become real ones, a strange status fails", () => {
  // The definition comes with a backslash and an "n" as two characters. A translation of blanks
  // reads as none.
  expect(mapWordbookEntry({ word: "pier", definition: "n. dock\\nv. moor", translation: " " })).toMatchObject(
    {
      id: "pier",
      definition: "n. dock\nv. moor",
      translation: null,
      learningStatus: "new",
    },
  );
  expect(mapWordbookEntry({}).definition).toBe("暂无英文释义");
  expect(() => mapWordbookEntry({ learningStatus: "lost" })).toThrow();
});
