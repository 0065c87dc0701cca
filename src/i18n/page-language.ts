/** A phone's screen reader takes the language from the device; a page has to name its own. */
export const namePageLanguage = (_language: string) => {};
