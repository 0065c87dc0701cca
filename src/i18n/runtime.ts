import { createInstance } from "i18next";
import { initReactI18next } from "react-i18next";
import { type AppLanguage, interfaceLanguageCode, supportedLanguages } from "@/model/app-language";
import { deviceLanguage } from "@/platform/device-language";
import { namePageLanguage } from "./page-language";
import { resources } from "./resources";

/** Only the device's first locale counts, whatever its region or script. */
export function getInitialLanguage(): AppLanguage {
  const device = interfaceLanguageCode(deviceLanguage()?.toLowerCase() ?? "");
  return supportedLanguages.find((language) => interfaceLanguageCode(language) === device) ?? "en-US";
}

export const i18n = createInstance();
i18n.on("languageChanged", namePageLanguage);

// The texts are in memory: after this call every look-up answers, before the first screen is drawn.
i18n.use(initReactI18next).init({
  resources,
  lng: getInitialLanguage(),
  fallbackLng: "en-US",
  initAsync: false,
  interpolation: { escapeValue: false },
});
