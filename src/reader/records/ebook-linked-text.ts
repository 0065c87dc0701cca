import { escapeHtml } from "@/model/escape-html";

/** A link over part of a text. Offsets count UTF-16 code units, `end` is exclusive. */
export type EbookLinkRange = { start: number; end: number; href: string };

/**
 * The text as HTML with its links, which are sorted by their start. `offset` says where the text begins in the one
 * that the links were measured on.
 */
export function renderEbookLinkedText(text: string, links: readonly EbookLinkRange[], offset = 0) {
  let html = "";
  let cursor = 0;
  for (const link of links) {
    const start = Math.max(0, link.start - offset);
    const end = Math.min(text.length, link.end - offset);
    // Outside of this piece, or over an earlier link.
    if (start >= end || start < cursor) continue;
    html += escapeHtml(text.slice(cursor, start));
    html += `<a href="${escapeHtml(link.href)}">${escapeHtml(text.slice(start, end))}</a>`;
    cursor = end;
  }
  return html + escapeHtml(text.slice(cursor));
}
