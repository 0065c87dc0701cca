/** Asked directly: the library also finds out how numbers are written there, which holds up the start. */
export const deviceLanguage = () => navigator.languages[0] ?? navigator.language;
