/*
 * Turns Markdown into HTML and hands it to `HtmlView` with styles in the colors of the current
 * theme. `typed` decides in `markdownHtml` whether the rules for a learner's text or those for a
 * reply apply. A pressed link goes through `useFollowLink`, which picks a screen of the app or the
 * browser.
 */
import { StyleSheet, View } from "react-native";
import { webAppOrigin } from "@/server/transport/endpoints";
import { type HtmlStyle, HtmlView } from "@/ui/html-view";
import { readingFonts } from "@/ui/reading-fonts";
import { useThemeColors } from "@/ui/theme";
import type { ThemePalette } from "@/ui/theme-colors";
import { markdownHtml } from "./markdown-html";
import { useFollowLink } from "./use-follow-link";

/**
 * The converter lets a reply's own HTML through, these elements included, and makes an `img` of a
 * Markdown picture. The view is therefore told which ones to leave out.
 */
const dropped = new Set(["script", "style", "iframe", "img", "input", "form"]);
/**
 * One column would give 150 and is raised to 280; three give 450.
 */
const tableWidth = (columns: number) => Math.max(280, columns * 150);

export type MarkdownTextProps = {
  text: string;
  /** Written by a learner, whose every character shows. */
  typed?: boolean;
};

/** Loaded by `ZavMarkdown`. */
export function MarkdownText({ text, typed = false }: MarkdownTextProps) {
  const { colors } = useThemeColors();
  // Below, `/review` gets the web app's origin in front, while `//host/page` names its own host
  // and is passed on unchanged.
  const follow = useFollowLink();
  return (
    <View style={styles.text}>
      <HtmlView
        html={markdownHtml(text, typed)}
        dropped={dropped}
        textStyle={{ color: colors.foreground, fontSize: 15, lineHeight: 24 }}
        tagStyles={markdownStyles(colors)}
        tableWidth={tableWidth}
        // A path without a screen in the app is a page of the web app.
        onLinkPress={({ href }) => follow(/^\/(?!\/)/.test(href) ? webAppOrigin + href : href)}
      />
    </View>
  );
}

/**
 * The 12 below a paragraph, list or table is what the negative margin of `styles.text` takes back
 * after the last block, so these numbers have to change together.
 */
function markdownStyles(colors: ThemePalette): Record<string, HtmlStyle> {
  const code: HtmlStyle = { fontFamily: readingFonts.monospace, backgroundColor: colors.secondary };
  const heading: HtmlStyle = { fontWeight: "700", marginTop: 8, marginBottom: 8 };
  const rule = { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: colors.border };
  return {
    a: { color: colors.primary },
    blockquote: { borderLeftWidth: 3, borderColor: colors.border, paddingLeft: 12, marginBottom: 12 },
    code,
    h1: { ...heading, fontSize: 21, lineHeight: 30 },
    h2: { ...heading, fontSize: 19, lineHeight: 28 },
    h3: { ...heading, fontSize: 17, lineHeight: 26 },
    h4: heading,
    h5: heading,
    h6: heading,
    hr: { ...rule, marginBottom: 12 },
    li: { marginBottom: 4 },
    ol: { marginBottom: 12 },
    p: { marginBottom: 12 },
    pre: { ...code, borderRadius: 8, padding: 12, marginBottom: 12 },
    table: { marginBottom: 12 },
    th: { fontWeight: "700", backgroundColor: colors.secondary },
    tr: rule,
    ul: { marginBottom: 12 },
  };
}

// Every block keeps the next one away; the last has none.
const styles = StyleSheet.create({ text: { marginBottom: -12 } });
