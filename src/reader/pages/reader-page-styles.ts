/*
 * Turns the reader's font size, line height, page height and palette into one style for each HTML
 * tag. Text sizes are offsets from the running text, so they follow the learner's setting, while
 * most margins are fixed. The page height only limits pictures: 300 allows 220, and from 320 on it
 * stays at 240.
 */
import type { HtmlStyle } from "@/ui/html-view";
import { readingFonts } from "@/ui/reading-fonts";
import type { ThemePalette } from "@/ui/theme-colors";

/**
 * Counts on both sides, so a page loses 44 of its width and 32 of its height.
 */
export const readerPagePadding = { paddingHorizontal: 22, paddingVertical: 16 };

/** A picture leaves room for a line or two of the text that it belongs to. */
const readerPictureHeight = (pageHeight: number) => Math.max(1, Math.min(240, pageHeight - 80));

/** How single elements of a text look on a page. */
export function readerTagsStyles(
  { fontSize, lineHeight }: { fontSize: number; lineHeight: number },
  pageHeight: number,
  colors: ThemePalette,
  tableScale = 1,
): Record<string, HtmlStyle> {
  const code: HtmlStyle = { backgroundColor: colors.secondary, fontFamily: readingFonts.monospace };
  // Both arguments are added to the running text: at 18 over 28, `h1` becomes 27 over 36.
  const heading = (larger: number, higher: number): HtmlStyle => ({
    fontSize: fontSize + larger,
    fontWeight: "700",
    lineHeight: lineHeight + higher,
    marginBottom: 12,
  });
  const cell: HtmlStyle = { borderBottomWidth: 1, borderColor: colors.border };
  // `tableScale` shrinks font and line height together, so rows keep their proportions; `pre`
  // needs a `lineHeight` above 8.
  return {
    a: { textDecorationLine: "underline", textDecorationColor: colors.primary },
    blockquote: {
      borderColor: colors.primary,
      borderLeftWidth: 3,
      color: colors.mutedForeground,
      marginBottom: 12,
      paddingLeft: 12,
    },
    code,
    h1: heading(9, 8),
    h2: heading(6, 6),
    h3: heading(3, 4),
    h4: heading(0, 0),
    h5: heading(0, 0),
    h6: heading(0, 0),
    hr: { borderColor: colors.border, borderTopWidth: 1, marginVertical: lineHeight / 2 },
    img: { marginVertical: 12, maxHeight: readerPictureHeight(pageHeight) },
    li: { marginBottom: 5 },
    p: { marginBottom: 12, marginTop: 0 },
    pre: { ...code, fontSize: fontSize - 3, lineHeight: lineHeight - 8, marginBottom: 12, padding: 8 },
    table: { fontSize: fontSize * tableScale, lineHeight: lineHeight * tableScale },
    td: cell,
    th: { ...cell, fontWeight: "700" },
  };
}
