import { Marked } from "marked";

const options = { async: false, gfm: true } as const;
const converter = new Marked(options);

/** No token: the characters are taken as text. `false` leaves them to Markdown. */
const asText = () => undefined;
const followsLetter = /[\p{L}\p{N}]$/u;

// Whoever notes down "provide <sb> with <sth>" or "2*3*4" means these very characters, and each line as it was typed.
const typedConverter = new Marked({ ...options, breaks: true }).use({
  tokenizer: {
    html: asText,
    tag: asText,
    def: asText,
    lheading: asText,
    del: (source) => (source.startsWith("~~") ? false : undefined),
    emStrong: (_source, _masked, before = "") => (followsLetter.test(before) ? undefined : false),
  },
});

/** `typed` is a text that a learner wrote, in which Markdown must not swallow anything. */
export const markdownHtml = (text: string, typed: boolean) =>
  (typed ? typedConverter : converter).parse(text) as string;
