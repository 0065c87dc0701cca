import { asString } from "./record-fields";

/** The word to save out of a selected text. */
export function firstWordCandidate(text: string) {
  const run = /[A-Za-z][A-Za-z'’-]*/.exec(text)?.[0];
  return run?.replace(/^['’]+|['’]+$/g, "") || null;
}

/** Stored sentences mark the learned word with double braces. */
export const stripLearningMarkup = (text: string) =>
  text.replace(/\{\{([^{}]+)\}\}/g, (_, marked: string) => marked.trim());

/** Some dictionary texts were stored with their line breaks written out as escape sequences. */
export const normalizeStoredLineBreaks = (text: string) =>
  text.replace(/\\r\\n|\\n|\\r/g, "\n").replace(/\r\n?/g, "\n");

/** A stored text with real line breaks; nothing where it is blank. */
export const storedText = (value: unknown) => asString(normalizeStoredLineBreaks(asString(value) ?? ""));

/** The same without the marks around the learned word. */
export const unmarkedText = (value: unknown) => asString(stripLearningMarkup(storedText(value) ?? ""));

/** Dictionaries keep several meanings in one text, each on a line of its own. */
export const joinDefinition = (definition: string, separator: string) =>
  normalizeStoredLineBreaks(definition)
    .split("\n")
    .map((line) => line.trim())
    .filter(Boolean)
    .join(separator);
