/** Marks where a word may be cut at the end of a line. Some books have one in each long word. */
export const softHyphen = "\u00AD";

/** The text as it is seen, typed and looked up. */
export const withoutSoftHyphens = (text: string) => text.replaceAll(softHyphen, "");
