/*
 * Keeps the sort order and status filter for the words of one wordbook and feeds them to the
 * entries query, next to the settings query that knows the book itself. The setters it returns
 * change local state only; the render that follows hands the new values to the query.
 */
import { useState } from "react";
import { useMobileDictionaryLanguage } from "@/dictionary/use-dictionary-settings";
import { type LearningStatus, learningStatuses } from "@/model/learning-status";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import {
  useMobileWordbookEntriesQuery,
  useMobileWordbookSettingsQuery,
  type WordbookSort,
} from "@/server/data/wordbooks";

/** Another wordbook begins with its own order; the chosen statuses stay. */
export function useWordbookWords(wordbookKey: string) {
  // The choice is stored with the key it was made for, so a new `wordbookKey` makes it void
  // without an effect that resets it.
  const [sortChoice, setSortChoice] = useState<{ wordbookKey: string; sort: WordbookSort }>();
  const [statuses, setStatuses] = useState<LearningStatus[]>(["new", "learning"]);
  // After "frequency" is chosen for "frq-8000", a switch to another book ignores that choice and
  // uses the other book's default. Switching back before choosing anew restores it.
  const sort =
    sortChoice?.wordbookKey === wordbookKey
      ? sortChoice.sort
      : wordbookKey === "frq-8000"
        ? "frq"
        : "frequency";
  const settings = useMobileWordbookSettingsQuery();
  const entries = useMobileWordbookEntriesQuery({
    learningStatuses: statuses,
    sort,
    wordbookKey,
    targetLanguage: useMobileDictionaryLanguage().language,
  });
  useStudyRefresh(settings.refetch, wordbookKey !== "");
  return {
    settings,
    entries,
    wordbook: settings.data?.wordbooks.find(({ key }) => key === wordbookKey),
    sort,
    setSort: (next: WordbookSort) => setSortChoice({ wordbookKey, sort: next }),
    statuses,
    // Filtering the full list keeps the statuses in its order, whatever the order of taps. From
    // "new" and "learning", toggling "learning" leaves just "new".
    toggleStatus: (status: LearningStatus) =>
      setStatuses(
        learningStatuses.filter((known) =>
          known === status ? !statuses.includes(known) : statuses.includes(known),
        ),
      ),
    showAll: () => setStatuses([]),
  };
}

export type WordbookWords = ReturnType<typeof useWordbookWords>;
