import type { ReaderPage } from "./reader-pages";

/** A phone cuts so many in less than a tenth of a second. */
const pagesAtOnce = 40;
/** So many times as many pages are news. To list all of them anew takes longer than to cut a few more. */
const growth = 1.5;

/** Cuts the first pages of a text at once, and the others while the app goes on answering to touches. */
export function createGradualPages(coming: Iterator<ReaderPage>) {
  const cut: ReaderPage[] = [];
  let failure: { error: unknown } | undefined;
  /** Whether these were the last. */
  const cutMore = () => {
    for (let count = 0; count < pagesAtOnce; count++) {
      const next = coming.next();
      if (next.done) return true;
      cut.push(next.value);
    }
    return false;
  };
  const tell = (isWhole: boolean) => ({ pages: [...cut] as readonly ReaderPage[], isWhole });
  let told = tell(cutMore());

  return {
    /** The pages so far, and whether they are all. */
    getState() {
      if (failure) throw failure.error;
      return told;
    },
    /** The others are cut for as long as somebody wants to hear of them. */
    subscribe(listener: () => void) {
      let timer: ReturnType<typeof setTimeout>;
      const goOn = () => {
        const before = told;
        try {
          const isWhole = cutMore();
          if (isWhole || cut.length >= growth * told.pages.length) told = tell(isWhole);
        } catch (error) {
          // Thrown here it would end the app. The screen that asks for the pages can say it.
          failure = { error };
        }
        if (failure || told !== before) listener();
        if (!failure && !told.isWhole) timer = setTimeout(goOn);
      };
      if (!told.isWhole) timer = setTimeout(goOn);
      return () => clearTimeout(timer);
    },
  };
}
