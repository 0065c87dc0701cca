// Not run by the app: what the plans of both kinds of summaries are built with.

import type { SummaryNodeShape, SummaryRange } from "./source-summary";
import { summaryTitle } from "./summary-prompts";

/** One readable section of a material. Its units are pieces of text, with times where they are spoken. */
export type SummarySourceSection = {
  index: number;
  title: string;
  pageNumber?: number;
  units: readonly { text: string; startTime?: number; endTime?: number }[];
};

/** Some of a section's units, with its page and their times. */
export const rangeOf = (
  { index, pageNumber, units }: SummarySourceSection,
  startUnit: number,
  endUnit: number,
): SummaryRange => ({
  sectionIndex: index,
  startUnit,
  endUnit,
  pageNumber,
  startTime: units[startUnit]?.startTime,
  endTime: units[endUnit - 1]?.endTime,
});

type Coverage = NonNullable<SummaryNodeShape["coverage"]>;
export type PlannedNode = SummaryNodeShape & { coverage: Coverage };
type Role = SummaryNodeShape["role"];

/** More than that a node does not list. */
export const mostRanges = 20;

/** Grows from the leaves: every node stands behind its children, and the root is the last. */
export class SummaryTree {
  readonly nodes: PlannedNode[] = [];

  leaf(title: string, ranges: SummaryRange[], role?: Role) {
    const covered = ranges.map(({ sectionIndex, startUnit, endUnit }) => ({
      firstSection: sectionIndex,
      lastSection: sectionIndex,
      readableUnits: endUnit - startUnit,
      rangesComplete: true,
    }));
    return this.add(title, [], ranges, covered, role);
  }

  over(title: string, children: readonly PlannedNode[], role?: Role) {
    const ranges = children.flatMap((child) => child.ranges);
    const covered = children.map(({ coverage }) => coverage);
    return this.add(title, children, ranges, covered, role);
  }

  private add(
    title: string,
    children: readonly PlannedNode[],
    ranges: SummaryRange[],
    covered: readonly Coverage[],
    role: Role,
  ) {
    const isListed = ranges.length <= mostRanges;
    const node: PlannedNode = {
      id: `n${this.nodes.length}`,
      title: summaryTitle(title),
      ...(role && { role }),
      children: children.map(({ id }) => id),
      ranges: isListed ? ranges : [],
      coverage: {
        firstSection: Math.min(...covered.map(({ firstSection }) => firstSection)),
        lastSection: Math.max(...covered.map(({ lastSection }) => lastSection)),
        readableUnits: covered.reduce((sum, { readableUnits }) => sum + readableUnits, 0),
        rangesComplete: isListed && covered.every(({ rangesComplete }) => rangesComplete),
      },
    };
    this.nodes.push(node);
    return node;
  }
}

/** The items in their order, so many in each group. */
export const inGroups = <Item>(items: readonly Item[], size: number) =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, index) =>
    items.slice(index * size, (index + 1) * size),
  );
