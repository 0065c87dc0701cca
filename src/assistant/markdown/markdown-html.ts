import { Marked } from "marked";

const options = { async: false, gfm: true } as const;
const converter = new Marked(options);

/** No token: the characters are taken as text. `false` leaves them to Markdown. */
const asText = () => undefined;
const onlyIf = (marks: RegExp) => (source: string) => (marks.test(source) ? false : undefined);
/** In languages without spaces a mark may well follow a letter. */
const withinWord = /[a-z\d\\]$/i;

// A learner who notes down "provide <sb> with <sth>", "2*3*4" or "+ to do" means these very characters, and each line as
// it was typed. Only what nobody writes by chance is a mark.
const typedConverter = new Marked({ ...options, breaks: true }).use({
  tokenizer: {
    html: asText,
    tag: asText,
    def: asText,
    lheading: asText,
    hr: asText,
    blockquote: asText,
    code: asText,
    codespan: asText,
    escape: asText,
    // A list would count on from its first number.
    list: onlyIf(/^ *[-*] /),
    link: onlyIf(/^\[[^\]]+\]\((https?:\/\/|\/)/),
    del: onlyIf(/^~~/),
    emStrong: (_source, _masked, before = "") => (withinWord.test(before) ? undefined : false),
  },
  renderer: { checkbox: ({ raw }) => raw },
});

/** `typed` is a text that a learner wrote, in which Markdown must not swallow anything. */
export const markdownHtml = (text: string, typed: boolean) =>
  (typed ? typedConverter : converter).parse(text) as string;
