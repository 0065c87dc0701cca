import type { ReaderPage } from "./reader-pages";

/** A phone cuts so many in less than a tenth of a second. */
const pagesAtOnce = 40;

/** Cuts the first pages of a text at once, and the others while the app goes on answering to touches. */
export function createGradualPages(coming: Iterator<ReaderPage>) {
  const found: ReaderPage[] = [];
  /** Returns whether the text has come to its end. */
  const cutSome = () => {
    for (let count = 0; count < pagesAtOnce; count++) {
      const next = coming.next();
      if (next.done) return true;
      found.push(next.value);
    }
    return false;
  };
  let cut = { isWhole: cutSome(), pages: [...found] };
  let failure: { error: unknown } | undefined;

  return {
    /** The first pages, and then all of them. */
    current() {
      if (failure) throw failure.error;
      return cut;
    },
    /** The others are cut for as long as somebody wants to hear of them. */
    subscribe(listener: () => void) {
      let timer: ReturnType<typeof setTimeout>;
      const goOn = () => {
        try {
          if (cutSome()) cut = { isWhole: true, pages: found };
        } catch (error) {
          // Thrown here it would end the app. The screen that asks for the pages can say it.
          failure = { error };
        }
        if (cut.isWhole || failure) listener();
        else timer = setTimeout(goOn);
      };
      if (!cut.isWhole) timer = setTimeout(goOn);
      return () => clearTimeout(timer);
    },
  };
}
