/** The browser picks the reading voice and the forms of Chinese and Japanese characters by it. */
export function namePageLanguage(language: string) {
  document.documentElement.lang = language;
}
