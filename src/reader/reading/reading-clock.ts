import { creditedReadingWords, maximumCreditedReadingWpm } from "@/study/activity/word-count";

/** After this long without a touch nobody is assumed to read any more. */
const idleLimitMs = 60_000;

/** The words that one more second of reading is credited with. */
type WordCounter = { nextSecond: () => number };

type ActivitySession = { add: (activity: { readingSeconds: number; readingWords: number }) => void };

/** Turns seconds in front of a text into reading time and words. */
export class ReadingClock {
  private touchedAt: number;

  constructor(
    private readonly session: ActivitySession,
    private readonly words: WordCounter,
    private readonly now: () => number = Date.now,
  ) {
    this.touchedAt = now();
  }

  touch() {
    this.touchedAt = this.now();
  }

  /** One second has passed with the text in front. */
  tick() {
    if (this.now() - this.touchedAt > idleLimitMs) return;
    this.session.add({ readingSeconds: 1, readingWords: this.words.nextSecond() });
  }
}

/** Credits each page with its words as fast as they can be read, and never twice. */
export class PageWords implements WordCounter {
  private readonly pages = new Map<string, { seconds: number; credited: number; words: number }>();
  private current: string | undefined;

  /** The key must name the section, too: pages are counted anew in each. */
  open(key: string, countWords: () => number) {
    this.current = key;
    if (!this.pages.has(key)) this.pages.set(key, { seconds: 0, credited: 0, words: countWords() });
  }

  nextSecond() {
    const page = this.current && this.pages.get(this.current);
    if (!page) return 0;
    page.seconds += 1;
    const credited = creditedReadingWords(page.words, page.seconds);
    const fresh = credited - page.credited;
    page.credited = credited;
    return fresh;
  }
}

/** Credits words that a page names by keys of its own, each once. */
export class KeyedWords implements WordCounter {
  private readonly credited = new Set<string>();
  private budget = 0;
  private shown: readonly string[] = [];

  show(wordKeys: readonly string[]) {
    this.shown = wordKeys;
  }

  nextSecond() {
    this.budget += maximumCreditedReadingWpm / 60;
    let words = 0;
    for (const key of this.shown) {
      if (this.budget < 1) break;
      if (this.credited.has(key)) continue;
      this.credited.add(key);
      this.budget -= 1;
      words += 1;
    }
    // Seconds without new words save nothing up for later.
    this.budget %= 1;
    return words;
  }
}
