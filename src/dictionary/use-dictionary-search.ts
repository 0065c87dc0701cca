/*
 * Keeps the state of a dictionary search: the text being typed, the query last submitted and the
 * result for that query. Typing alone fetches nothing, because the result depends on the submitted
 * query, the language and the user. Submitting tidies the text first, while a word from the index
 * is taken as it stands.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { authClient } from "@/server/session/auth-client";
import { useUserId } from "@/server/session/use-user-id";
import { tidyQuery } from "./dictionary-index";
import { copiedWord } from "./dictionary-text";
import { dictionarySearchOptions, useSaveDictionaryEntry } from "./queries";
import { useMobileDictionaryLanguage } from "./use-dictionary-settings";

/** Looking words up by themselves, outside of any material. */
export function useDictionarySearch(enabled: boolean) {
  const userId = useUserId() ?? null;
  // Whether a missing entry may be written depends on who asks.
  const { isPending: sessionPending } = authClient.useSession();
  const { language, change } = useMobileDictionaryLanguage();
  const [typed, type] = useState("");
  const [query, setQuery] = useState("");
  const result = useQuery({
    ...dictionarySearchOptions(query, language, userId),
    enabled: enabled && query !== "" && !sessionPending,
  });
  const save = useSaveDictionaryEntry();

  return {
    typed,
    type,
    query,
    result,
    save,
    language,
    changeLanguage: change,
    signedIn: userId !== null,
    lookUp: () => {
      const next = copiedWord(tidyQuery(typed));
      setQuery(next);
      // Setting the same query again changes no state and so starts no fetch; a repeated search
      // has to refetch explicitly. An empty query asks for nothing.
      if (next !== "" && next === query) void result.refetch();
    },
    /** For a word of the index. */
    show: (word: string) => {
      // The field is filled too, so that it agrees with the result on show.
      type(word);
      setQuery(word);
    },
  };
}

export type DictionarySearch = ReturnType<typeof useDictionarySearch>;
