import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { learningActivityManager } from "@/study/activity/learning-activity-instance";
import { KeyedWords, PageWords, ReadingClock } from "./reading-clock";

type Reading = {
  /** Without an owner nothing is counted. */
  ownerId: string | undefined;
  documentId: string | undefined;
  /** Whether the text is in front of the learner, as far as the screen itself can tell. */
  isReading: () => boolean;
};

/** Counts reading time while the screen is in front. Everything begins anew with another document or owner. */
function useReadingClock<Words extends { nextSecond: () => number }>(
  { ownerId, documentId, isReading }: Reading,
  createWords: () => Words,
) {
  const focused = useIsFocused();
  const running = useRef<{ clock: ReadingClock; words: Words }>(undefined);
  const startWords = useEffectEvent(createWords);
  const second = useEffectEvent(() => {
    if (focused && isReading() && isAppActive()) running.current?.clock.tick();
  });

  useEffect(() => {
    if (!ownerId || !documentId) return;
    const session = learningActivityManager.startSession(ownerId);
    const words = startWords();
    const clock = new ReadingClock(session, words);
    running.current = { clock, words };
    const timer = setInterval(() => second(), 1_000);
    const unsubscribe = subscribeAppActive((active) => {
      if (active) clock.touch();
      else session.flush().catch(() => {});
    });
    return () => {
      clearInterval(timer);
      unsubscribe();
      running.current = undefined;
      session.stop();
    };
  }, [ownerId, documentId]);

  return running;
}

/** Reading time and words of a text that the app draws page by page. */
export function usePageReading(reading: Reading) {
  const running = useReadingClock(reading, () => new PageWords());
  return {
    touch: () => running.current?.clock.touch(),
    openPage: (key: string, countWords: () => number) => {
      running.current?.clock.touch();
      running.current?.words.open(key, countWords);
    },
  };
}

/**
 * Reading time and words of a book in its own layout, whose page tells which words it shows. The function it gives
 * notes a touch; without word keys those of the last page stay.
 */
export function useOriginalReadingActivity(
  ownerId: string | undefined,
  documentId: string | undefined,
  active: boolean,
) {
  const running = useReadingClock({ ownerId, documentId, isReading: () => active }, () => new KeyedWords());
  return (wordKeys?: readonly string[]) => {
    running.current?.clock.touch();
    if (wordKeys) running.current?.words.show(wordKeys);
  };
}
