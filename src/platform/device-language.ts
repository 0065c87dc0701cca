import { getLocales } from "expo-localization";

/** The tag of the language that the device's owner put first. */
export const deviceLanguage = () => getLocales()[0]?.languageTag;
