/** The families for longer reading, by the names that the system knows them under. */
export const readingFonts = { serif: "serif", monospace: "monospace" };
