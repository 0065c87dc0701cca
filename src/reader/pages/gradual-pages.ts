import type { ReaderPage } from "./reader-pages";

/** A phone cuts so many in less than a tenth of a second. */
const pagesAtOnce = 40;

/** Cuts the first pages of a text at once, and the others while the app goes on answering to touches. */
export function createGradualPages(coming: Iterator<ReaderPage>) {
  let cut: { pages: readonly ReaderPage[]; isWhole: boolean } = { pages: [], isWhole: false };
  let failure: { error: unknown } | undefined;
  const cutMore = () => {
    const pages = [...cut.pages];
    for (let count = 0; count < pagesAtOnce; count++) {
      const next = coming.next();
      if (next.done) return { pages, isWhole: true };
      pages.push(next.value);
    }
    return { pages, isWhole: false };
  };
  cut = cutMore();

  return {
    /** The pages so far, and whether they are all. */
    current() {
      if (failure) throw failure.error;
      return cut;
    },
    /** The others are cut for as long as somebody wants to hear of them. */
    subscribe(listener: () => void) {
      let timer: ReturnType<typeof setTimeout>;
      const goOn = () => {
        try {
          cut = cutMore();
        } catch (error) {
          // Thrown here it would end the app. The screen that asks for the pages can say it.
          failure = { error };
        }
        listener();
        if (!cut.isWhole && !failure) timer = setTimeout(goOn);
      };
      if (!cut.isWhole) timer = setTimeout(goOn);
      return () => clearTimeout(timer);
    },
  };
}
