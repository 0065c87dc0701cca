import "foliate-js/fixed-layout.js";
import "foliate-js/paginator.js";
import type { BookTarget, EPUB } from "foliate-js/epub.js";
import { SectionProgress } from "foliate-js/progress.js";
import { cutText } from "@/model/cut-text";
import type { EbookLocator } from "@/model/ebook-locator";
import { withoutSoftHyphens } from "@/model/soft-hyphens";
import { isInChapter } from "../../records/ebook-chapter-cfi";
import type { OriginalEbookDescriptor } from "../../records/original-book";
import type { OriginalReaderCommandPayload, OriginalReaderMessagePayload } from "../bridge";
import { openBookFiles } from "./book-files";
import { turnByKey, watchDocument } from "./document-events";
import { fitBoxes } from "./fitting-boxes";
import { flowingStyle, letTextFlow } from "./flowing-text";
import { cfiOf, rangeAt, reveal, startOf } from "./places";
import { defaultSides } from "./room-for-lines";
import { selectedSentence, shownText } from "./shown-text";

type Relocation = { reason?: string; range: Range | null; index: number; fraction: number; size: number };

/** What the renderer's two elements have in common. */
type Renderer = HTMLElement & {
  open: (book: EPUB) => void;
  goTo: (target: BookTarget) => Promise<void>;
  next: () => Promise<void>;
  prev: () => Promise<void>;
  getContents: () => { doc: Document }[];
  /** Only text that flows takes styles. */
  setStyles?: (css: [before: string, after: string]) => void;
  destroy: () => void;
};

type Command<Type> = Extract<OriginalReaderCommandPayload, { type: Type }>;
type Post = (message: OriginalReaderMessagePayload) => void;

const flowingLook = { gap: "9%", margin: "28px", "max-inline-size": "640px" };

/**
 * Styles before and after those of a book. The page inverts a text for those who read in the dark, whatever its colours;
 * pictures are turned back.
 */
const styleAt = (scale: number): [string, string] => [
  defaultSides,
  `${flowingStyle}
  @media (prefers-color-scheme: dark) { img, svg, video { filter: invert(1) hue-rotate(180deg); } }
  ${scale === 1 ? "" : `html { font-size: ${scale * 100}% !important; }`}`,
];

const longestSelection = 20_000;

/** An address may write the name of a place with escapes, the chapter never does. */
function withPlainFragment(href: string) {
  const [path, fragment] = href.split("#", 2);
  try {
    return fragment ? `${path}#${decodeURIComponent(fragment)}` : href;
  } catch {
    return href;
  }
}

/** A book on the page: draws it, obeys commands, and tells where the reader is and what they choose. */
export class BookView {
  private readonly renderer: Renderer;
  private readonly progress: SectionProgress;
  private readonly chapters = new WeakMap<Document, number>();
  private readonly isFlowing: boolean;
  private isOpening = true;
  /** Where the book stands while it opens: told once, when it has come to rest. */
  private opensAt: Relocation | undefined;
  /** The last place that was told. */
  private last: { cfi: string; ofBook: number; saved: boolean } | undefined;
  private scale: Command<"zoom">["scale"] = "fit-page";
  /** A link leads to a note or a glossary: the reader has not read on until they turn a page there. */
  private isLookingUp = false;
  private turning = Promise.resolve();
  /** Turns under way or waiting. */
  private turns = 0;

  static async open(bytes: Uint8Array, descriptor: OriginalEbookDescriptor, post: Post) {
    const paths = new Set(descriptor.chapters.map(({ spineHref }) => spineHref));
    const book = await openBookFiles(bytes, paths, descriptor.layout === "reflowable");
    return new BookView(book, descriptor, post);
  }

  private constructor(
    private readonly book: EPUB,
    private readonly descriptor: OriginalEbookDescriptor,
    private readonly post: Post,
  ) {
    this.isFlowing = descriptor.layout === "reflowable";
    this.progress = new SectionProgress(book.sections, 1500, 1600);
    const renderer = document.createElement(this.isFlowing ? "foliate-paginator" : "foliate-fxl") as Renderer;
    this.renderer = renderer;
    if (this.isFlowing) {
      for (const [name, value] of Object.entries(flowingLook)) renderer.setAttribute(name, value);
      renderer.toggleAttribute("animated", !matchMedia("(prefers-reduced-motion: reduce)").matches);
    }
    renderer.addEventListener("load", (event) => {
      const { doc, index } = (event as CustomEvent<{ doc: Document; index: number }>).detail;
      this.chapters.set(doc, index);
      if (this.isFlowing) letTextFlow(doc);
      watchDocument(doc, this.reactionsIn(index), this.canSwipe);
    });
    // Once a chapter has been laid out, and before the renderer goes to a place in it.
    renderer.addEventListener("create-overlayer", (event) => {
      if (this.isFlowing) fitBoxes((event as CustomEvent<{ doc: Document }>).detail.doc);
    });
    renderer.addEventListener("relocate", (event) => {
      const { detail } = event as CustomEvent<Relocation>;
      if (detail.reason === "anchor" && this.isFlowing)
        for (const { doc } of renderer.getContents()) fitBoxes(doc);
      // Between two chapters the renderer passes an empty page.
      if (detail.fraction < 0 || detail.fraction >= 1) return;
      if (this.isOpening) this.opensAt = detail;
      // A new size or late fonts move the text, not the reader.
      else this.report(detail, detail.reason !== "anchor" && !this.isLookingUp);
    });
    renderer.open(book);
    renderer.setStyles?.(styleAt(1));
    document.body.append(renderer);
    document.addEventListener("keydown", this.onKey);
    window.addEventListener("resize", this.onResize);
  }

  /** Shows the book where the reader stopped. A place that leads nowhere opens its chapter, or the book. */
  async start(resume: EbookLocator | null) {
    const first = this.book.sections.findIndex(({ linear }) => linear !== "no");
    await this.renderer.goTo((resume && this.targetOf(resume)) ?? { index: Math.max(0, first) });
    this.isOpening = false;
    if (this.opensAt) this.report(this.opensAt, false);
  }

  /** The renderer is deaf while a page moves, so a quick second turn waits. A held key leaves no long queue behind. */
  turn(direction: Command<"turn">["direction"]) {
    if (this.turns > 2) return;
    this.turns += 1;
    const go = () => (direction === "next" ? this.renderer.next() : this.renderer.prev());
    this.turning = this.turning
      .then(go)
      .catch(console.warn)
      .finally(() => {
        this.turns -= 1;
      });
  }

  async navigate(target: Command<"navigate">["target"]) {
    const found = typeof target === "number" ? { index: target } : this.targetOf(target);
    if (found) await this.renderer.goTo(found);
  }

  zoom(scale: Command<"zoom">["scale"]) {
    this.scale = scale;
    if (this.isFlowing) {
      if (typeof scale === "number") this.renderer.setStyles?.(styleAt(scale));
      return;
    }
    this.renderer.setAttribute("zoom", typeof scale === "number" ? "fit-page" : scale);
    // The renderer counts in the page's own units, the reader from the size that fits.
    const frame = this.shownPages()[0]?.defaultView?.frameElement as HTMLElement | null | undefined;
    const fit = Number.parseFloat(frame?.style.transform.replace("scale(", "") ?? "");
    if (typeof scale === "number" && scale !== 1 && fit) this.renderer.setAttribute("zoom", `${fit * scale}`);
  }

  deselect() {
    for (const { doc } of this.renderer.getContents()) doc.getSelection()?.removeAllRanges();
  }

  close() {
    document.removeEventListener("keydown", this.onKey);
    window.removeEventListener("resize", this.onResize);
    this.renderer.destroy();
    this.renderer.remove();
    this.book.destroy();
  }

  private readonly onKey = (event: KeyboardEvent) => turnByKey(event, this.turnTowards);
  private readonly onResize = () => {
    if (!this.isFlowing) this.zoom(this.scale);
  };
  /** A page that is larger than the window moves under the finger. */
  private readonly canSwipe = () => !this.isFlowing && !(typeof this.scale === "number" && this.scale > 1);
  private readonly turnTowards = (side: "left" | "right") => {
    const forward = this.book.dir === "rtl" ? "left" : "right";
    void this.turn(side === forward ? "next" : "previous");
  };

  private reactionsIn(index: number) {
    return {
      onLink: (href: string) => this.follow(href, index),
      onSelect: (selection: Selection) => this.select(selection, index),
      onTurn: this.turnTowards,
    };
  }

  private async follow(href: string, index: number) {
    const path = this.book.sections[index]?.resolveHref(href) ?? href;
    // Resolving an outside address would cut off its query.
    if (this.book.isExternal(path)) {
      return this.post({ type: "link", url: new URL(href, "https://book.invalid").href });
    }
    this.isLookingUp = true;
    await this.navigate({ href: path }).catch(console.warn);
    this.isLookingUp = false;
  }

  private select(selection: Selection, index: number) {
    const text = cutText(withoutSoftHyphens(selection.toString()).trim(), longestSelection);
    const range = selection.getRangeAt(0);
    const locator = this.locatorAt(index, range);
    const sentence = selectedSentence(range, text);
    if (text && locator) this.post({ type: "selection", index, locator, text, sentence });
  }

  private targetOf(target: EbookLocator | { href: string }): BookTarget | undefined {
    if ("href" in target) {
      const found = this.book.resolveHref(withPlainFragment(target.href));
      if (!found || found.index < 0) return undefined;
      return { index: found.index, anchor: (document) => reveal(found.anchor?.(document) ?? 0) };
    }
    const { cfi } = target;
    const chapter = this.descriptor.chapters.find(({ cfiBase }) => isInChapter(cfi, cfiBase));
    return (
      chapter && { index: chapter.spineIndex, anchor: (document) => rangeAt(document, chapter.cfiBase, cfi) }
    );
  }

  private locatorAt(index: number, range?: Range): EbookLocator | undefined {
    const { chapters, contentChecksum } = this.descriptor;
    const chapter = chapters[index];
    return chapter && { kind: "epub", contentChecksum, cfi: cfiOf(chapter.cfiBase, range) };
  }

  /** The pages of a fixed layout that are in view, in reading order. */
  private shownPages() {
    const documents = this.renderer.getContents().flatMap(({ doc }) => {
      const frame = doc?.defaultView?.frameElement;
      return frame && frame.getClientRects().length > 0 ? [doc] : [];
    });
    return this.book.dir === "rtl" ? documents.reverse() : documents;
  }

  private report({ reason, range, fraction, size, ...relocation }: Relocation, byReader: boolean) {
    const pages = range ? [] : this.shownPages();
    const [page] = pages;
    const indexOf = (shown?: Document) => (shown && this.chapters.get(shown)) ?? relocation.index;
    const index = indexOf(page);
    const locator = this.locatorAt(index, range ? startOf(range) : undefined);
    if (!locator) return;
    const ofBook = this.progress.getProgress(indexOf(pages.at(-1)), fraction, size).fraction;
    const isSame = locator.cfi === this.last?.cfi;
    // A mere tap ends where it began.
    const saveProgress = byReader && !(reason === "snap" && isSame);
    const isNews = !isSame || ofBook !== this.last?.ofBook || (saveProgress && !this.last.saved);
    if (!isNews) return;
    this.last = { cfi: locator.cfi, ofBook, saved: saveProgress };

    const text = range ?? page?.createRange();
    if (page) text?.selectNodeContents(page.body);
    this.post({
      type: "location",
      index,
      locator,
      saveProgress,
      byLink: this.isLookingUp,
      fraction: Math.min(1, Math.max(0, ofBook || 0)),
      ...(text && shownText(text, index)),
    });
  }
}
