/*
 * Builds plans from made-up sections and compares the resulting trees with ones worked out by
 * hand. Small helpers make the sections and outlines, and reduce a plan to a short list that is
 * easy to compare. The tests go from cutting one section, through the three plan versions, to
 * budgets, failures and the text of a request.
 */
import type { SummaryOutlineEntry } from "./chapter-summary-plan";
import { summaryInputBudget, summaryRequestSize } from "./source-summary-jobs";
import { createSourceSummaryPlan, summaryChunks } from "./summary-plans";
import { summaryPrompt } from "./summary-prompts";

/**
 * Never aborted, so plans made with it run to their end.
 */
const { signal } = new AbortController();
/**
 * Each length becomes one unit of that many letters.
 */
const section = (index: number, ...lengths: number[]) => ({
  index,
  title: `Section ${index}`,
  units: lengths.map((length) => ({ text: "a".repeat(length) })),
});
const sections = (count: number, ...lengths: number[]) =>
  Array.from({ length: count }, (_, index) => section(index, ...lengths));
/**
 * The computed budget would be 32,768, the smallest of that cap, 1,000,000 and 128,000 * 4 / 5 -
 * 2048 = 100,352. The given number then replaces it.
 */
const budget = (inputTokens: number) => ({
  ...summaryInputBudget("bailian", "qwen3.8-flash", {
    contextWindowTokens: 128_000,
    maxInputTokens: 1_000_000,
  }),
  inputTokens,
});
/** Each node as its children's numbers, and each leaf as the number of its units. */
const shape = ({ nodes }: ReturnType<typeof createSourceSummaryPlan>) =>
  nodes.map(({ children, coverage }) =>
    children.length > 0 ? children.map((id) => id.slice(1)).join(" ") : (coverage?.readableUnits ?? 0),
  );

test("a section is cut between its units", () => {
  // A unit costs its length plus one line break: 10,001 + 5,999 is exactly 16,000 and fits, so the
  // last unit opens a second chunk.
  expect(summaryChunks(section(0, 10_000, 5_998, 1)).map(({ range }) => range.endUnit)).toEqual([2, 3]);
  expect(summaryChunks(section(0, 15_999))).toHaveLength(1);
  expect(() => summaryChunks(section(0, 16_000))).toThrow("summary_unit_limit");
});

test("each version groups leaves in its own way", () => {
  const long = [section(0, ...Array(11).fill(15_000))];
  const leaves = Array(11).fill(1);
  const firstTen = "0 1 2 3 4 5 6 7 8 9";
  // Two units of 15,000 do not fit together, which gives leaves n0 to n10. Version 1 puts a node
  // even over the lone n10, so the root joins n11 and n12.
  expect(shape(createSourceSummaryPlan(long, "Work", 1, signal))).toEqual([
    ...leaves,
    firstTen,
    "10",
    "11 12",
  ]);
  // Version 2 passes the lone n10 up as it is.
  expect(shape(createSourceSummaryPlan(long, "Work", 2, signal))).toEqual([...leaves, firstTen, "11 10"]);

  const short = createSourceSummaryPlan(sections(25, 10), "Work", 2, signal);
  // The texts are short, so the limit of 20 ranges closes the first leaf, not the length.
  expect(shape(short)).toEqual([20, 5, "0 1"]);
  expect(short.nodes[1]?.title).toBe("Section 20 / Section 21 / Section 22 / Section 23 / Section 24");
  // The root would have 25 ranges. Beyond 20 the list stays empty, but the coverage still reaches
  // the last section.
  expect(short.nodes[2]).toMatchObject({ ranges: [], coverage: { lastSection: 24, rangesComplete: false } });
});

const entry = (
  title: string,
  unit: number,
  more: Partial<SummaryOutlineEntry> = {},
): SummaryOutlineEntry => ({
  title,
  children: [],
  ranges: [{ sectionIndex: 0, startUnit: unit, endUnit: unit + 1 }],
  ...more,
});
const planChapters = (outline: SummaryOutlineEntry[] | undefined, inputTokens = 32_768) => {
  const book = { index: 0, title: "Book", units: ["Part  One", "a", "b", "c"].map((text) => ({ text })) };
  return createSourceSummaryPlan([book], "Work", 3, signal, { budget: budget(inputTokens), outline });
};

test("chapters follow the table of contents, with what only supplements them beside", () => {
  expect(planChapters(undefined).nodes).toMatchObject([{ title: "Book", role: "chapter" }]);
  const part = entry("Part One", 0, { children: [entry("A", 1), entry("B", 2)] });
  const matter = entry("Imprint", 3, { supplementary: true });
  const described = planChapters([matter, part, matter]).nodes.map(
    ({ title, role, children }) => `${role} ${title}: ${children.join(" ")}`,
  );
  // Ids follow the order of creation, so "n4 n1" puts the chapters before the supplement, though
  // the supplement was made first.
  expect(described).toEqual([
    "supplement Imprint: ",
    "supplement Part One: ",
    "chapter A: ",
    "chapter B: ",
    "part Part One: n2 n3",
    "part Part One: n4 n1",
    "supplement Imprint: ",
    "supplement Work · Supplementary material: n0 n6",
    "book Work: n5 n7",
  ]);
});

test("a plan of chapters keeps every request within the budget", () => {
  // Each 界 takes three bytes in UTF-8, so the units hold about 60,000 bytes and cannot share one
  // request.
  const units = Array.from({ length: 40 }, (_, index) => ({ text: `${index} ${"界".repeat(500)}` }));
  const long = [{ index: 0, title: "Long", units }];
  const { nodes } = createSourceSummaryPlan(long, "Work", 3, signal, { budget: budget(32_768) });
  expect(nodes.at(-1)?.coverage).toMatchObject({ readableUnits: 40 });
  for (const { children, ranges } of nodes) {
    // Nodes with children are written from summaries, not from units.
    if (children.length > 0) continue;
    const text = ranges.flatMap(({ startUnit, endUnit }) => units.slice(startUnit, endUnit));
    const { system, prompt } = summaryPrompt("Long", text.map((unit) => unit.text).join("\n"));
    // The size already includes the retry reserve of 1024. The leaves must stay another 1024 below
    // the budget.
    expect(summaryRequestSize(system, prompt)).toBeLessThanOrEqual(32_768 - 1024);
  }
  const two = [entry("A", 1), entry("B", 2)];
  // Both chapters are one letter long, and one alone fits this budget.
  expect(() => planChapters(two, 12_000)).toThrow("summary_unit_limit");
  expect(planChapters([entry("A", 1)], 12_000).nodes).toHaveLength(1);
});

test("what cannot be planned says why", () => {
  // The book has units 0 to 3, so unit 4 lies past its end.
  const stale = entry("A", 4);
  expect(() => planChapters([stale])).toThrow("summary_source_stale");
  // Sections without units give no leaves, and so no root.
  expect(() => createSourceSummaryPlan(sections(2), "Work", 1, signal)).toThrow("summary_source_unavailable");
  expect(() => createSourceSummaryPlan(sections(2), "Work", 2, signal)).toThrow("summary_source_unavailable");
  // An empty outline fails, whereas an undefined one falls back to the section.
  expect(() => planChapters([])).toThrow("summary_source_unavailable");
  expect(() => createSourceSummaryPlan(sections(1, 1), "Work", 3, signal)).toThrow("capability_unavailable");
  const stopped = new AbortController();
  stopped.abort();
  expect(() => createSourceSummaryPlan(sections(1, 1), "Work", 1, stopped.signal)).toThrow("cancelled");
});

test("a request holds no control characters and no halves of characters", () => {
  // The wave is two code units, and the cut at 300 keeps only its first half.
  const { prompt } = summaryPrompt(`${"a".repeat(299)}🌊`, [
    { title: "B\u0000", role: "chapter", summary: "x\n" },
  ]);
  expect(JSON.parse(prompt)).toEqual({
    title: `${"a".repeat(299)}\uFFFD`,
    source: [{ title: "B ", role: "chapter", summary: "x " }],
  });
});
