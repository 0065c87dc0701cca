// Not run by the app: a short form of the learning tab, which has no screen.

import { queryOptions, useQuery } from "@tanstack/react-query";
import { asNumber, asRecord, asString } from "@/model/record-fields";
import { readDailyNewCards } from "@/model/wordbook-progress";
import { mobileQueryKeys, mobileStaleTime } from "../cache/query-keys";
import { trpcClient } from "../transport/procedure-client";
import { estimateReviewMinutes } from "./study-records";

/**
 * The fixed part of each action. `loadLearnData` writes a new `detail` for the first two and
 * passes the notes on unchanged.
 */
const learningActions = [
  { id: "new-words", title: "新词学习", detail: "当前词书", href: "/learn-card", icon: "book-open" },
  { id: "review", title: "复习队列", detail: "待复习词句", href: "/review", icon: "circle-play" },
  {
    id: "vocabulary-notes",
    title: "词汇笔记",
    detail: "查看已保存词汇",
    href: "/(tabs)/learn",
    icon: "file-text",
  },
  {
    id: "sentence-notes",
    title: "句子笔记",
    detail: "查看已保存句子",
    href: "/(tabs)/learn",
    icon: "headphones",
  },
] as const;

/**
 * `detail` is widened to a string because the literal types of the list would refuse the texts
 * made at load time.
 */
export type MobileLearningAction = Omit<(typeof learningActions)[number], "detail"> & { detail: string };
export type MobileLearnData = { actions: MobileLearningAction[] };

/**
 * An unknown id throws, so a misspelt one fails the load instead of leaving a gap in the actions.
 * The object returned is the one in the list, which is why callers spread it to change `detail`.
 */
export function learningAction(id: string): MobileLearningAction {
  const action = learningActions.find((candidate) => candidate.id === id);
  if (!action) throw new Error(`Unknown learning action: ${id}`);
  return action;
}

async function loadLearnData(): Promise<MobileLearnData> {
  // All three replies are needed: one failure rejects the load, and no shorter list of actions is
  // cached.
  const [queue, selection, preferences] = await Promise.all([
    trpcClient.review.queue.query(),
    trpcClient.wordbooks.selection.query(),
    trpcClient.wordbooks.learningPreferences.query(),
  ]);
  // A missing total reads as 0, which gives 0 minutes. A total of 5 gives ceil(5 / 2) = 3, shown
  // as "5 个词句 · 预计 3 分钟".
  const due = asNumber(queue, "total") ?? 0;
  // Without a label the action's own "当前词书" stands before the daily count.
  const wordbook = asString(asRecord(asRecord(selection).wordbook).label);
  const newWords = learningAction("new-words");
  return {
    actions: [
      {
        ...newWords,
        detail: `${wordbook ?? newWords.detail} · 今日 ${readDailyNewCards(preferences)} 个`,
      },
      {
        ...learningAction("review"),
        detail: `${due} 个词句 · 预计 ${estimateReviewMinutes(due)} 分钟`,
      },
      learningAction("vocabulary-notes"),
      learningAction("sentence-notes"),
    ],
  };
}

/**
 * The key holds no day, so the same entry serves on after midnight until it is loaded again.
 */
const learnQuery = queryOptions({
  queryKey: mobileQueryKeys.learn,
  queryFn: loadLearnData,
  staleTime: mobileStaleTime,
});

export const useMobileLearnQuery = () => useQuery(learnQuery);
