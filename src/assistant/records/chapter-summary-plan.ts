// Not run by the app: how the server summarises a book along its contents.

import { throwIfAborted } from "@/platform/signals";
import type { SummaryNodeShape, SummaryRange } from "./source-summary";
import {
  type SourceSummaryPlan,
  type SummaryBudget,
  sourceSummaryPlanSchema,
  summaryRequestSize,
  summaryRetryReserve,
} from "./source-summary-jobs";
import { type SummaryEntry, summaryPrompt } from "./summary-prompts";
import {
  inGroups,
  mostRanges,
  type PlannedNode,
  rangeOf,
  type SummarySourceSection,
  SummaryTree,
} from "./summary-tree";

export type SummaryOutlineEntry = {
  title: string;
  children: readonly SummaryOutlineEntry[];
  ranges: readonly SummaryRange[];
  /** Front or back matter. */
  supplementary?: boolean;
};

export type ChapterSummaryOptions = {
  budget: SummaryBudget;
  /** Of the summaries. */
  language?: string;
  /** Without it every section is a chapter. */
  outline?: readonly SummaryOutlineEntry[];
};

type Role = NonNullable<SummaryNodeShape["role"]>;

const mostMerged = 10;
const tooLarge = () => new Error("summary_unit_limit");
const bytesOf = (text: string) => new TextEncoder().encode(text).length;
const inOneLine = (text: string) => text.trim().replace(/\s+/g, " ");

/** As long as a child of a merge can be: three bytes a character. */
const probe: SummaryEntry = { title: "€".repeat(300), role: "supplement", summary: "€".repeat(2000) };

const sectionsAsOutline = (sections: readonly SummarySourceSection[]): SummaryOutlineEntry[] =>
  sections
    .filter(({ units }) => units.length > 0)
    .map((section) => ({
      title: section.title,
      children: [],
      ranges: [rangeOf(section, 0, section.units.length)],
    }));

/** Follows the table of contents, and keeps every request to the model within its budget. */
class ChapterPlanner {
  readonly tree = new SummaryTree();
  private readonly sections: ReadonlyMap<number, SummarySourceSection>;
  private readonly limit: number;

  constructor(
    sections: readonly SummarySourceSection[],
    private readonly options: ChapterSummaryOptions,
    private readonly signal: AbortSignal,
  ) {
    this.sections = new Map(sections.map((section) => [section.index, section]));
    this.limit = options.budget.inputTokens - summaryRetryReserve;
  }

  private sizeOf(title: string, source: string | readonly SummaryEntry[]) {
    const { system, prompt } = summaryPrompt(title, source, this.options.language);
    return summaryRequestSize(system, prompt);
  }

  /** The units of an entry in their order. */
  private *unitsOf({ ranges }: SummaryOutlineEntry) {
    for (const range of ranges) {
      const units = this.sections.get(range.sectionIndex)?.units ?? [];
      if (range.endUnit > units.length) throw new Error("summary_source_stale");
      for (let unit = range.startUnit; unit < range.endUnit; unit++)
        yield { range, unit, text: units[unit]?.text ?? "" };
    }
  }

  /** Packs the entry's own text into as few leaves as the budget allows. */
  private leavesOf(entry: SummaryOutlineEntry) {
    const { title } = entry;
    const leaves: PlannedNode[] = [];
    const emptySize = this.sizeOf(title, "");
    let size = emptySize;
    let texts: string[] = [];
    let ranges: SummaryRange[] = [];
    const close = () => {
      if (ranges.length === 0) return;
      if (this.sizeOf(title, texts.join("\n")) > this.limit) throw tooLarge();
      leaves.push(this.tree.leaf(title, ranges, "chunk"));
      [size, texts, ranges] = [emptySize, [], []];
    };
    for (const { range, unit, text } of this.unitsOf(entry)) {
      // An upper bound: the text as it stands in the request, and the line break before it.
      const cost = bytesOf(JSON.stringify(text)) + 2;
      const last = () => ranges.at(-1);
      const continues = () => last()?.sectionIndex === range.sectionIndex && last()?.endUnit === unit;
      if (size + cost > this.limit || (ranges.length === mostRanges && !continues())) close();
      if (emptySize + cost > this.limit) throw tooLarge();
      if (continues()) Object.assign(last() ?? {}, { endUnit: unit + 1 });
      else ranges.push({ ...range, startUnit: unit, endUnit: unit + 1 });
      texts.push(text);
      size += cost;
    }
    close();
    return leaves;
  }

  private isHeadingOnly(entry: SummaryOutlineEntry) {
    const heading = inOneLine(entry.title);
    return (
      entry.children.length > 0 && [...this.unitsOf(entry)].every(({ text }) => inOneLine(text) === heading)
    );
  }

  build(entry: SummaryOutlineEntry): PlannedNode | undefined {
    throwIfAborted(this.signal);
    const { title } = entry;
    const leaves = this.leavesOf(entry);
    const role = entry.supplementary || this.isHeadingOnly(entry) ? "supplement" : "chapter";
    const [only] = leaves;
    if (only && leaves.length === 1) only.role = role;
    const own = this.reduce(leaves, title, role);
    const children = this.buildAll(entry.children);
    return children.length > 0 ? this.combine([...(own ? [own] : []), ...children], title, "part") : own;
  }

  buildAll = (entries: readonly SummaryOutlineEntry[]) => entries.flatMap((entry) => this.build(entry) ?? []);

  /** How many summaries one request can merge. */
  private fanOut(title: string) {
    const fits = (count: number) => this.sizeOf(title, Array(count).fill(probe)) <= this.limit;
    let count = 1;
    while (count < mostMerged && fits(count + 1)) count++;
    return count;
  }

  /** Brings nodes under one, by way of groups where they are too many for one request. */
  private reduce(nodes: readonly PlannedNode[], title: string, role: Role): PlannedNode | undefined {
    if (nodes.length < 2) return nodes[0];
    const fanOut = this.fanOut(title);
    if (fanOut === 1) throw tooLarge();
    let level = nodes;
    while (level.length > fanOut) {
      level = inGroups(level, fanOut).map((group, index) => {
        const [only] = group;
        if (only && group.length === 1) return only;
        const first = index * fanOut + 1;
        return this.tree.over(
          `${title} · ${first}–${first + group.length - 1}`,
          group,
          role === "supplement" ? role : "group",
        );
      });
    }
    return this.tree.over(title, level, role);
  }

  /** Keeps what only supplements the text beside it, so that it does not drown the text's own account. */
  combine(nodes: readonly PlannedNode[], title: string, role: Role) {
    const isSupplement = (node: PlannedNode) => node.role === "supplement";
    const supplements = this.reduce(
      nodes.filter(isSupplement),
      `${title} · Supplementary material`,
      "supplement",
    );
    const main = this.reduce(
      nodes.filter((node) => !isSupplement(node)),
      title,
      role,
    );
    return main && supplements ? this.tree.over(title, [main, supplements], role) : (main ?? supplements);
  }
}

export function createChapterSummaryPlan(
  sections: readonly SummarySourceSection[],
  title: string,
  options: ChapterSummaryOptions,
  signal: AbortSignal,
): SourceSummaryPlan {
  throwIfAborted(signal);
  const planner = new ChapterPlanner(sections, options, signal);
  const entries = planner.buildAll(options.outline ?? sectionsAsOutline(sections));
  const root = planner.combine(entries, title, "book");
  if (!root) throw new Error("summary_source_unavailable");
  const { language, budget } = options;
  return sourceSummaryPlanSchema.parse({
    version: 3,
    budget,
    root: root.id,
    nodes: planner.tree.nodes,
    ...(language && { language }),
  });
}
