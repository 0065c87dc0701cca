// The parts of the renderer that the page uses.

declare module "foliate-js/epub.js" {
  export type BookTarget = {
    index: number;
    /**
     * A function, because the place can't be looked up before the chapter's document exists. Null
     * is among its answers, so a caller has to allow for no place.
     */
    anchor?: (document: Document) => Range | Element | number | null;
  };
  export type BookSection = {
    id: string;
    cfi: string;
    size: number;
    linear?: string;
    resolveHref: (href: string) => string;
  };
  type Files = {
    loadText: (path: string) => Promise<string | null>;
    loadBlob: (path: string) => Promise<Blob | null>;
    getSize: (path: string) => number;
  };
  export class EPUB {
    constructor(files: Files);
    init(): Promise<this>;
    readonly sections: BookSection[];
    readonly transformTarget: EventTarget;
    readonly dir: string | null;
    resolveCFI(cfi: string): BookTarget;
    /**
     * Unlike `resolveCFI`, this can answer null, so a link's target has to be checked before its
     * `index` is read.
     */
    resolveHref(href: string): BookTarget | null;
    isExternal(href: string): boolean;
    destroy(): void;
  }
}

declare module "foliate-js/progress.js" {
  export class SectionProgress {
    constructor(
      sections: { size: number; linear?: string }[],
      sizePerLocation: number,
      sizePerMinute: number,
    );
    getProgress(index: number, fraction: number, pageFraction?: number): { fraction: number };
  }
}

/**
 * Without a body, this module and the next import as `any`: the compiler checks nothing that is
 * done with them.
 */
declare module "foliate-js/paginator.js";
declare module "foliate-js/fixed-layout.js";
