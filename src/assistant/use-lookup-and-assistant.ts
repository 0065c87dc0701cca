import { useRef } from "react";
import type { WordLookupHandle } from "@/dictionary/word-lookup";
import { useSidePane } from "@/ui/side-pane";
import type { ZavSheetHandle } from "./zav-sheet";

/** For a screen with both: they take the same place, so each sends the other away. */
export function useLookupAndAssistant(wide: boolean) {
  const lookup = useRef<WordLookupHandle>(null);
  const assistant = useRef<ZavSheetHandle>(null);
  const pane = useSidePane(wide, {
    lookup: () => lookup.current?.close(),
    assistant: () => assistant.current?.dismiss(),
  });
  return { lookup, assistant, pane };
}
