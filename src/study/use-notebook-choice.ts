/*
 * Keeps the tab, search texts and filters of the notebook in state and derives from them what the
 * controls show and what the server is asked for. The route and the last choice together give the
 * tab, which decides whose filter is read and changed. Controls get the search as typed; the query
 * gets it trimmed and passed through useTypedText.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import type { LearningStatus } from "@/model/learning-status";
import { useTypedText } from "@/ui/use-typed-text";
import { mobileLearnTab, type NoteTab, shownTab, type TabChoice, tabNotes } from "./learn-tab";

type KindFilter = { search: string; statuses: LearningStatus[] };

const noFilter: KindFilter = { search: "", statuses: [] };

/** Which notes are listed. Words and phrases share their search and statuses, sentences have their own. */
export function useNotebookChoice() {
  const routeTab = mobileLearnTab(useLocalSearchParams().tab);
  const [choice, setChoice] = useState<TabChoice>();
  const [filters, setFilters] = useState({ vocabulary: noFilter, sentence: noFilter });
  const [reviewDue, setReviewDue] = useState(false);

  const tab = shownTab(routeTab, choice);
  const { itemType, type } = tabNotes[tab];
  const filter = filters[itemType];
  // Both texts go through the hook before one is picked, so a change of tab leaves the order of
  // hook calls alone.
  const searched = {
    vocabulary: useTypedText(filters.vocabulary.search.trim()),
    sentence: useTypedText(filters.sentence.search.trim()),
  }[itemType];
  const change = (changed: Partial<KindFilter>) =>
    setFilters((all) => ({ ...all, [itemType]: { ...all[itemType], ...changed } }));
  return {
    tab,
    chooseTab: (next: NoteTab) => setChoice({ tab: next, routeTab }),
    ...filter,
    reviewDue,
    filtered: reviewDue || searched !== "" || filter.statuses.length > 0,
    /** What the server is asked for. */
    query: {
      itemType,
      search: searched,
      filters: {
        learningStatuses: filter.statuses,
        reviewDue,
        ...(type !== "sentence" && { type }),
      },
    },
    setSearch: (search: string) => change({ search }),
    setStatuses: (statuses: LearningStatus[]) => change({ statuses }),
    toggleReviewDue: () => setReviewDue(!reviewDue),
    // Clears the shown kind only, but reviewDue for both: a reset under sentences keeps a
    // vocabulary search.
    reset: () => {
      change(noFilter);
      setReviewDue(false);
    },
  };
}

export type NotebookChoice = ReturnType<typeof useNotebookChoice>;
