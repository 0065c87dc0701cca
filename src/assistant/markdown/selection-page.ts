import type { MarkedExtension } from "marked";
import { escapeHtml } from "@/model/escape-html";
import { spacing } from "@/ui/kit-styles";
import type { ThemePalette } from "@/ui/theme-colors";
import { createConverter } from "./markdown-html";

/** A reply may repeat what any page on the web has written: of its own HTML, pictures and links only the words remain. */
const wordsOnly: MarkedExtension = {
  tokenizer: { html: () => undefined, tag: () => undefined },
  renderer: {
    image: ({ text }) => escapeHtml(text),
    link({ tokens }) {
      return this.parser.parseInline(tokens);
    },
  },
};

const longestSelection = 4_000;
/** Half a character at the end, where the limit cut it. */
const half = "/[\\ud800-\\udbff]$/";

/** A page with the text that tells each change of what is selected in it, and can do nothing else. */
export const selectionPage = (
  text: string,
  typed: boolean,
  colors: ThemePalette,
  dark: boolean,
) => `<!doctype html>
<html>
<head>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>
:root { color-scheme: ${dark ? "dark" : "light"} }
body {
  margin: 0; padding: 0 ${spacing.gutter}px; color: ${colors.foreground}; background: ${colors.background};
  font: 16px/1.55 system-ui, sans-serif; overflow-wrap: anywhere; -webkit-user-select: text; user-select: text;
}
blockquote { margin: 1em 0; padding-inline-start: 12px; border-inline-start: 3px solid ${colors.border} }
ul, ol { padding-inline-start: 24px }
pre { white-space: pre-wrap }
table { width: 100%; border-collapse: collapse }
th, td { border: 1px solid ${colors.border}; padding: 4px 8px }
</style>
</head>
<body>
${createConverter(typed).use(wordsOnly).parse(text)}
<script>
document.addEventListener("selectionchange", () => {
  const text = String(getSelection()).slice(0, ${longestSelection}).replace(${half}, "");
  if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text);
  else parent.postMessage(text, "*");
});
</script>
</body>
</html>`;
