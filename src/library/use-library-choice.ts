/*
 * Gathers what a learner has chosen for a list into one ChosenList, next to the setters that
 * change it. The filter alone has two sources, the route and the learner's own pick, and
 * effectiveFilter settles between them. The language falls back to the target language of the
 * preferences until one is chosen.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import type { ContentTag } from "@/model/content-tags";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { useTypedText } from "@/ui/use-typed-text";
import {
  type ChosenList,
  catalogueFilterFromParam,
  effectiveFilter,
  type FilterPick,
  type LibraryLevel,
} from "./library-filters";

/** What the learner asks a list for: type, level, language, tags and words. */
export function useLibraryChoice(source: ChosenList["source"]) {
  const { filter: parameter } = useLocalSearchParams();
  const { targetLanguage } = useLearningPreferences();
  const [level, setLevel] = useState<LibraryLevel>("all");
  const [language, setLanguage] = useState<string>();
  const [tags, setTags] = useState<ContentTag[]>([]);
  const [typed, setTyped] = useState("");
  const searchQuery = useTypedText(typed.trim());
  const [pick, setPick] = useState<FilterPick>();

  const routeFilter = source === "history" ? undefined : catalogueFilterFromParam(parameter);
  const [lastRouteFilter, setLastRouteFilter] = useState(routeFilter);
  // Remembers the last filter the route named, so the list keeps it when the parameter goes away.
  // The comparison stops the render from repeating.
  if (routeFilter && routeFilter !== lastRouteFilter) setLastRouteFilter(routeFilter);
  const base = routeFilter ?? lastRouteFilter;

  const list: ChosenList = {
    source,
    filter: effectiveFilter(pick, base),
    level,
    language: language ?? targetLanguage,
    searchQuery,
    tags,
  };
  return {
    list,
    tags,
    typed,
    setTyped,
    // Stores the pick with the route filter it was made under, which effectiveFilter receives
    // beside the current one.
    setFilter: (filter: string) => setPick({ filter, base }),
    setLevel,
    setLanguage,
    setTags,
  };
}

export type LibraryChoice = ReturnType<typeof useLibraryChoice>;
