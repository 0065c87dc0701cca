/** What the positions within a chapter begin with. `cfiBase` is the chapter's own place among the others. */
export const chapterCfiStart = (cfiBase: string) => `${cfiBase.slice(0, -1)}!`;

/** The chapter as a whole, for where no text can be named. */
export const chapterBodyCfi = (cfiBase: string) => `${chapterCfiStart(cfiBase)}/4)`;

export const isInChapter = (cfi: string, cfiBase: string) => cfi.startsWith(chapterCfiStart(cfiBase));
