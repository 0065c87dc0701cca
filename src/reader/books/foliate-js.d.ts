/** The position functions of the renderer that shows the original layout. */
declare module "foliate-js/epubcfi.js" {
  export type CfiStep = { index: number; id?: string; offset?: number | null };
  export type CfiPath = CfiStep[];
  /** One path for each document on the way: the package, then the chapter. */
  export type CfiPoint = CfiPath[];
  export type CfiRange = { parent: CfiPoint; start: CfiPoint; end: CfiPoint };

  export function parse(cfi: string): CfiPoint | CfiRange;
  export function collapse(cfi: string, toEnd?: boolean): string;
  export function collapse(cfi: CfiPoint | CfiRange, toEnd?: boolean): CfiPoint;
  export function compare(one: string | CfiPoint | CfiRange, other: string | CfiPoint | CfiRange): number;
  export function joinIndir(...cfis: string[]): string;
  export function fromRange(range: {
    startContainer: unknown;
    startOffset: number;
    endContainer: unknown;
    endOffset: number;
    collapsed: boolean;
  }): string;
  export function toRange(document: Document, cfi: CfiPoint | CfiRange): Range;
  export function toElement(document: Document, cfi: CfiPoint): Element | undefined;
  export function fromElements(elements: unknown[]): string[];
}
