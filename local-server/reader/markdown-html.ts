import { Marked, type Token } from "marked";
import { marksBesideWideLetters } from "../../src/assistant/markdown/wide-letters";
import { escapeHtml } from "../../src/model/escape-html";

export type HtmlSection = { title: string | null; html: string };

/** The address under which a picture of the text can be seen, or nothing for one that stays out. */
export type PictureAddress = (source: string) => string | undefined;

/** Markdown may hold any HTML. These tags are common in it and can do no harm; others are shown as they are written. */
const plainTag = /^<\/?(?:br|kbd|mark|small|sub|sup|u)\s*\/?>$/i;

const isSafeLink = (href: string) => /^(https?:|mailto:|#)/i.test(href);

function createConverter(pictureAddress: PictureAddress) {
  return new Marked(marksBesideWideLetters, {
    gfm: true,
    renderer: {
      html: ({ text }) => (plainTag.test(text) ? text.toLowerCase() : escapeHtml(text)),
      image({ href, text }) {
        const address = pictureAddress(href);
        return address ? `<img src="${escapeHtml(address)}" alt="${escapeHtml(text)}">` : escapeHtml(text);
      },
      link({ href, tokens }) {
        const text = this.parser.parseInline(tokens);
        return isSafeLink(href) ? `<a href="${escapeHtml(href)}">${text}</a>` : text;
      },
      checkbox: ({ checked }) => (checked ? "☑ " : "☐ "),
    },
  });
}

/** Converts a text and cuts it at its first-level headings; what stands before the first is a section of its own. */
export function sectionsOfMarkdown(markdown: string, pictureAddress: PictureAddress): HtmlSection[] {
  const converter = createConverter(pictureAddress);
  const sections: { title: string | null; tokens: Token[] }[] = [];
  for (const token of converter.lexer(markdown)) {
    const opensSection = token.type === "heading" && token.depth === 1;
    const current = sections.at(-1);
    if (opensSection) sections.push({ title: token.text, tokens: [token] });
    else if (current) current.tokens.push(token);
    else if (token.type !== "space") sections.push({ title: null, tokens: [token] });
  }
  return sections.map(({ title, tokens }) => ({ title, html: converter.parser(tokens) }));
}
