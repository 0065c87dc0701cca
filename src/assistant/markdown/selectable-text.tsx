/*
 * Shows a text in a page of its own and reports what is selected there, trimmed, through
 * `onSelect`. Loading reports an empty selection, since a new page has none and the caller might
 * still hold words from the one before. The key mounts a new page when the theme switches between
 * light and dark.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { SealedPage } from "@/platform/sealed-page";
import { useThemeColors } from "@/ui/theme";
import type { MarkdownTextProps } from "./markdown-text";
import { selectionPage } from "./selection-page";

export type SelectableTextProps = MarkdownTextProps & { onSelect: (selection: string) => void };

/** Loaded by `SelectableMarkdown`. */
export function SelectableText({ text, typed = false, onSelect }: SelectableTextProps) {
  const { colors, dark } = useThemeColors();
  const copy = useZavCopy();
  // The system may end a page to save memory.
  const [ended, setEnded] = useState(0);
  return (
    <SealedPage
      key={`${dark} ${ended}`}
      ownOrigin={false}
      title={copy("可选择的对话文字")}
      html={selectionPage(text, typed, colors, dark)}
      onLoad={() => onSelect("")}
      onMessage={(selected) => onSelect(selected.trim())}
      onEnd={(reason) => {
        // Counting up changes the key, which replaces the page that is gone; other reasons leave
        // it as it is.
        if (reason === "gone") setEnded((times) => times + 1);
      }}
      style={[styles.page, { backgroundColor: colors.background, borderColor: colors.border }]}
    />
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, borderTopWidth: StyleSheet.hairlineWidth, borderBottomWidth: StyleSheet.hairlineWidth },
});
