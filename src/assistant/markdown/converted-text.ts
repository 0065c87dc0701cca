// All that needs the converter, in one piece for the reason that `loaded-on-use.ts` gives.
export { MarkdownText } from "./markdown-text";
export { SelectableText } from "./selectable-text";
