/** Records name the language in their own ways: "en", "EN", "en-GB", "en_US", "english". */
export const isEnglish = (language: string) => /^(en([-_].*)?|english)$/i.test(language);
