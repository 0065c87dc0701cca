/**
 * Names the iPhone's families for longer reading, plain and fixed-width.
 */
export const readingFonts = { serif: "Georgia", monospace: "ui-monospace" };
