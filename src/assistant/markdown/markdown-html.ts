import { Marked, type MarkedExtension } from "marked";
import { marksBesideWideLetters } from "./wide-letters";

/** No token: the characters are taken as text. `false` leaves them to Markdown. */
const asText = () => undefined;
const onlyIf = (marks: RegExp) => (source: string) => (marks.test(source) ? false : undefined);
/** In languages without spaces a letter may well stand before bold text, and yet "长*宽*高" is no emphasis. */
const withinWord = /^(?:[a-z\d\\]|\p{L}(?!\*\*))/iu;

// A learner who notes down "provide <sb> with <sth>", "2*3*4" or "+ to do" means these very characters, and each line as
// it was typed. Only what nobody writes by chance is a mark.
const asTyped: MarkedExtension = {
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
    // With the first asterisk of "2**3**4" the second is text, too.
    emStrong: (source, _masked, before = "") =>
      before === "*" || withinWord.test(before + source) ? undefined : false,
  },
  renderer: { checkbox: ({ raw }) => raw },
};

const elements =
  "a b blockquote br center code del details div em font form h1 h2 h3 h4 h5 h6 hr i iframe img input ins kbd li mark ol p pre q rp rt ruby s script small span strong style sub summary sup table tbody td tfoot th thead tr u ul";
const element = new RegExp(`^<(!--|/?(${elements.replaceAll(" ", "|")})(?=[\\s/>]))`, "i");
/** What nobody closes is a word as well: "the base <form> of a verb", "use <a> or <an>", "the sound of <th>". */
const unclosed = /^<(?:(?!(?:br|hr|img|input)\b)(\w+)\b(?!.*<\/\1\b)|!--(?!.*-->))/is;
const onlyElements = (source: string) => (element.test(source) && !unclosed.test(source) ? false : undefined);

/** Of HTML a reply uses what shapes a text. All else in angle brackets are its words: "have + <past participle>". */
const asWritten: MarkedExtension = {
  tokenizer: {
    html: onlyElements,
    tag: onlyElements,
    // A single dash below a line begins a list, of which no more has come yet.
    lheading(source) {
      const [heading = ""] = this.rules.block.lheading.exec(source) ?? [];
      return /\n *-\s*$/.test(heading) ? undefined : false;
    },
  },
};

/** `typed` is a text that a learner wrote, in which Markdown must not swallow anything. */
export const createConverter = (typed: boolean) =>
  new Marked({ async: false, gfm: true, breaks: true }, marksBesideWideLetters, typed ? asTyped : asWritten);

const converters = { typed: createConverter(true), written: createConverter(false) };

export const markdownHtml = (text: string, typed: boolean) =>
  converters[typed ? "typed" : "written"].parse(text) as string;
