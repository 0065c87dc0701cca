import { useStore } from "@/platform/use-store";
import { i18n } from "./runtime";

const interfaceLanguage = {
  getState: () => i18n.language,
  subscribe(listener: () => void) {
    i18n.on("languageChanged", listener);
    return () => i18n.off("languageChanged", listener);
  },
};

/** The language in which the app is drawn at this moment. Every text widget calls this, so it stays light. */
export const useInterfaceLanguage = () => useStore(interfaceLanguage);
