import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { tidyQuery } from "./dictionary-index";
import { dictionaryIndexOptions, type IndexChoice } from "./queries";

/** The dictionary's index, page by page. */
export function useDictionaryBrowser(enabled: boolean) {
  const cache = useQueryClient();
  const [typed, type] = useState("");
  const [choice, setChoice] = useState<IndexChoice>({ prefix: "" });
  /** The cursors of the pages after the first, up to the one that shows. */
  const [cursors, setCursors] = useState<readonly string[]>([]);
  const index = useQuery({ ...dictionaryIndexOptions({ ...choice, after: cursors.at(-1) }), enabled });

  const narrow = (change: Partial<IndexChoice>) => {
    setChoice({ ...choice, ...change });
    setCursors([]);
  };
  const next = index.data?.next;
  // While a narrowed page loads, the first page of all still tells the dictionaries.
  const all = dictionaryIndexOptions({ prefix: "" });
  return {
    typed,
    type,
    choice,
    index,
    narrow,
    search: () => narrow({ prefix: tidyQuery(typed) }),
    sources: index.data?.sources ?? cache.getQueryData(all.queryKey)?.sources ?? [],
    page: cursors.length + 1,
    back: cursors.length > 0 ? () => setCursors((known) => known.slice(0, -1)) : undefined,
    // A double press moves one page.
    forward: next
      ? () => setCursors((known) => (known.at(-1) === next ? known : [...known, next]))
      : undefined,
  };
}

export type DictionaryBrowser = ReturnType<typeof useDictionaryBrowser>;
