import { useCallback } from "react";
import { localizeMobileCopy } from "./localizer";
import { useInterfaceLanguage } from "./use-interface-language";

/** Localizes a screen's Chinese copy; the English text beside it wins over the English of the tables. */
export function useZavCopy() {
  const language = useInterfaceLanguage();
  // Screens key derived copy on this function: it must change with the language and with nothing else.
  return useCallback(
    (copy: string, english?: string | null) => localizeMobileCopy(copy, language, english),
    [language],
  );
}
