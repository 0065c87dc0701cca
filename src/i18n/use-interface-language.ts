import { useSyncExternalStore } from "react";
import { i18n } from "./runtime";

function subscribe(onChange: () => void) {
  i18n.on("languageChanged", onChange);
  return () => i18n.off("languageChanged", onChange);
}

/** The language in which the app is drawn at this moment. Every text widget calls this, so it stays light. */
export const useInterfaceLanguage = () => useSyncExternalStore(subscribe, () => i18n.language);
