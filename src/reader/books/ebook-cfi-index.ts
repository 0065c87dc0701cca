import type { CfiPath } from "foliate-js/epubcfi.js";
import { chapterCfiStart } from "@/reader/records/ebook-chapter-cfi";
import { type EbookNode, type EbookSource, isEbookText } from "./ebook-source";

/** A place in a text, or at the beginning of an element. */
export type EbookBoundary = { node: EbookNode; offset: number };

/** Neighbouring texts count as one and share their number. */
type Place = { index: number; before: number };
type Children = { places: Map<EbookNode, Place>; nodes: Map<number, EbookNode[]> };

const escapeId = (id: string) => id.replace(/[\^[\](),;=]/g, "^$&");

/**
 * Positions within one chapter. The position library counts all neighbours anew for each position, so that a chapter
 * of twice the length takes four times as long; here each parent's children are counted once. The texts are the same.
 */
export class EbookCfiIndex {
  private readonly children = new Map<EbookNode, Children>();
  private readonly paths = new Map<EbookNode, { steps: string[]; text: string }>();

  /** What all positions of the chapter begin with. */
  private readonly start: string;

  constructor(
    private readonly source: EbookSource,
    cfiBase: string,
  ) {
    this.start = chapterCfiStart(cfiBase);
    this.paths.set(source.root, { steps: [], text: this.start });
  }

  /** Elements have even numbers; between two of them stands one text, be it empty, with an odd one. */
  private childrenOf(parent: EbookNode) {
    const known = this.children.get(parent);
    if (known) return known;
    const children: Children = { places: new Map(), nodes: new Map() };
    let index = 1;
    let before = 0;
    for (const child of parent.childNodes) {
      if (isEbookText(child)) {
        const texts = children.nodes.get(index);
        if (texts) texts.push(child);
        else children.nodes.set(index, [child]);
        children.places.set(child, { index, before });
        before += child.end - child.start;
      } else {
        children.nodes.set(index + 1, [child]);
        children.places.set(child, { index: index + 1, before: 0 });
        index += 2;
        before = 0;
      }
    }
    this.children.set(parent, children);
    return children;
  }

  private place(node: EbookNode) {
    const place = node.parentNode && this.childrenOf(node.parentNode).places.get(node);
    if (!place) throw new Error("The node is not part of the chapter");
    return place;
  }

  /** The steps from the document's root down to an element. */
  private path(element: EbookNode): { steps: string[]; text: string } {
    const known = this.paths.get(element);
    if (known) return known;
    const { index } = this.place(element);
    const { id } = element.attributes;
    const parent = this.path(element.parentNode as EbookNode);
    const step = id ? `/${index}[${escapeId(id)}]` : `/${index}`;
    const path = { steps: [...parent.steps, step], text: parent.text + step };
    this.paths.set(element, path);
    return path;
  }

  private point({ node, offset }: EbookBoundary) {
    if (!isEbookText(node)) return { path: this.path(node), last: "" };
    const { index, before } = this.place(node);
    return { path: this.path(node.parentNode as EbookNode), last: `/${index}:${before + offset}` };
  }

  fromElement(element: EbookNode) {
    return `${this.path(element).text})`;
  }

  fromRange(from: EbookBoundary, to: EbookBoundary) {
    const start = this.point(from);
    const end = this.point(to);
    if (start.path === end.path) return `${start.path.text},${start.last},${end.last})`;
    const [startSteps, endSteps] = [start.path.steps, end.path.steps];
    let shared = 0;
    while (shared < startSteps.length && startSteps[shared] === endSteps[shared]) shared++;
    const rest = (steps: string[]) => steps.slice(shared).join("");
    const common = startSteps.slice(0, shared).join("");
    return `${this.start}${common},${rest(startSteps)}${start.last},${rest(endSteps)}${end.last})`;
  }

  /** Where a position of this chapter lies; undefined when it leads nowhere. */
  boundary(path: CfiPath): EbookBoundary | undefined {
    let node = this.source.root;
    for (const { index, offset } of path) {
      const nodes = this.childrenOf(node).nodes.get(index);
      const first = nodes?.[0];
      if (!nodes || !first) return undefined;
      if (!isEbookText(first)) {
        node = first;
        continue;
      }
      let rest = offset ?? 0;
      for (const text of nodes) {
        const length = text.end - text.start;
        if (rest <= length) return { node: text, offset: rest };
        rest -= length;
      }
      return undefined;
    }
    return { node, offset: 0 };
  }
}
