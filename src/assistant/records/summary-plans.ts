// Not run by the app: the shape of a material's tree of summaries, before the server has a model write them.

import { throwIfAborted } from "@/platform/signals";
import { type ChapterSummaryOptions, createChapterSummaryPlan } from "./chapter-summary-plan";
import type { SummaryRange } from "./source-summary";
import { type SourceSummaryPlan, sourceSummaryPlanSchema } from "./source-summary-jobs";
import {
  inGroups,
  mostRanges,
  type PlannedNode,
  rangeOf,
  type SummarySourceSection,
  SummaryTree,
} from "./summary-tree";

const chunkLength = 16_000;
const mostChildren = 10;

type SummaryChunk = { text: string; range: SummaryRange };

/** Cuts a section between its units into texts of at most so many code units, line breaks included. */
export function summaryChunks(section: SummarySourceSection, limit = chunkLength): SummaryChunk[] {
  const { units } = section;
  const chunks: SummaryChunk[] = [];
  let start = 0;
  let length = 0;
  const close = (end: number) => {
    if (end === start) return;
    const texts = units.slice(start, end).map(({ text }) => text);
    chunks.push({ text: texts.join("\n"), range: rangeOf(section, start, end) });
    [start, length] = [end, 0];
  };
  for (const [index, { text }] of units.entries()) {
    const cost = text.length + 1;
    if (cost > limit) throw new Error("summary_unit_limit");
    if (length + cost > limit) close(index);
    length += cost;
  }
  close(units.length);
  return chunks;
}

type Group = (nodes: readonly PlannedNode[]) => PlannedNode;

/** Brings nodes under one root, ten by ten. */
function group(nodes: readonly PlannedNode[], over: Group): PlannedNode | undefined {
  return nodes.length > 1 ? group(inGroups(nodes, mostChildren).map(over), over) : nodes[0];
}

/** A tree for each section, and one over them. */
function planBySection(
  tree: SummaryTree,
  sections: readonly SummarySourceSection[],
  title: string,
  signal: AbortSignal,
) {
  const roots = sections.flatMap((section) => {
    throwIfAborted(signal);
    const leaves = summaryChunks(section).map(({ range }) => tree.leaf(section.title, [range]));
    return group(leaves, (nodes) => tree.over(section.title, nodes)) ?? [];
  });
  return group(roots, (nodes) => tree.over(title, nodes));
}

/** Leaves that take in as many short sections as they can. */
function planAcrossSections(
  tree: SummaryTree,
  sections: readonly SummarySourceSection[],
  title: string,
  signal: AbortSignal,
) {
  const leaves: PlannedNode[] = [];
  let open: { title: string; range: SummaryRange }[] = [];
  let length = 0;
  const close = () => {
    if (open.length === 0) return;
    const titles = open.map((chunk) => chunk.title);
    leaves.push(
      tree.leaf(
        titles.join(" / "),
        open.map(({ range }) => range),
      ),
    );
    [open, length] = [[], 0];
  };
  for (const section of sections) {
    throwIfAborted(signal);
    for (const { text, range } of summaryChunks(section)) {
      const cost = text.length + 1;
      if (length + cost > chunkLength || open.length === mostRanges) close();
      open.push({ title: section.title, range });
      length += cost;
    }
  }
  close();
  // A node that is left alone needs none above it.
  return group(leaves, (nodes) => (nodes.length === 1 && nodes[0]) || tree.over(title, nodes));
}

/** The plan of a material in one of its three versions; the third needs the options. */
export function createSourceSummaryPlan(
  sections: readonly SummarySourceSection[],
  title: string,
  version: 1 | 2 | 3,
  signal: AbortSignal,
  options?: ChapterSummaryOptions,
): SourceSummaryPlan {
  throwIfAborted(signal);
  if (version === 3) {
    if (!options) throw new Error("summary_model_capability_unavailable");
    return createChapterSummaryPlan(sections, title, options, signal);
  }
  const tree = new SummaryTree();
  const plan = version === 1 ? planBySection : planAcrossSections;
  const root = plan(tree, sections, title, signal);
  if (!root) throw new Error("summary_source_unavailable");
  return sourceSummaryPlanSchema.parse({ version, root: root.id, nodes: tree.nodes });
}
