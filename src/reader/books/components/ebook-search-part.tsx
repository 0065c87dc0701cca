/*
 * Draws the search field with its controls, the line that tells how far a search has come, and the
 * row for a single result. The field and the progress line read the same `EbookSearchStore`, each
 * selecting only what it shows, so that a new chapter's progress does not redraw the field. Typing
 * and stopping go straight to the store, whereas starting goes through `onSearch`, because the
 * parent knows the book. The result rows are placed by the parent's list.
 */
import { memo } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStore } from "@/platform/use-store";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SheetTextInput } from "@/ui/sheet-text-input";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { ebookContextLength, longestEbookQuery } from "../../records/ebook-text";
import type { EbookSearchResult } from "../ebook-search";
import type { EbookSearchStore } from "../ebook-search-state";

type EbookSearchPartProps = { search: EbookSearchStore; chapterCount: number; onSearch: () => void };

/** The field for a text to find in the book, and how far the search has come. */
export function EbookSearchPart({ search, chapterCount, onSearch }: EbookSearchPartProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const query = useStore(search, (state) => state.query);
  const searching = useStore(search, (state) => state.searching);
  // Spaces alone count as no query. This locks both ways to start, the pill and the keyboard's
  // search key.
  const canSearch = query.trim() !== "";
  // Puts the keyboard away first, as it would cover the results that come in below.
  const start = () => {
    Keyboard.dismiss();
    onSearch();
  };
  return (
    <View style={styles.part}>
      <Text accessibilityRole="header" style={kit.cardTitle}>
        搜索原书全文
      </Text>
      <Input
        as={SheetTextInput}
        value={query}
        onChangeText={search.setQuery}
        onSubmitEditing={canSearch ? start : undefined}
        autoCorrect={false}
        returnKeyType="search"
        maxLength={longestEbookQuery}
        placeholder="输入要查找的文字"
        accessibilityLabel={copy("搜索原书全文")}
      />
      <SideBySide>
        <Pill active label={searching ? "重新搜索" : "搜索"} disabled={!canSearch} onPress={start} />
        {searching && <Pill label="停止搜索" onPress={search.stop} />}
      </SideBySide>
      <SearchOutcome search={search} chapterCount={chapterCount} />
    </View>
  );
}

/** Alone in being drawn anew with every chapter. */
function SearchOutcome({ search, chapterCount }: Omit<EbookSearchPartProps, "onSearch">) {
  const kit = useMobileStyles();
  const progress = useStore(search, (state) => state.progress);
  const searching = useStore(search, (state) => state.searching);
  const error = useStore(search, (state) => state.error);
  // Stays empty until there is progress, which hides both the counts and the message that nothing
  // was found. The names match the placeholders in the copy: 3 chapters scanned out of 12 with 5
  // results reads "已搜索 3/12 章 · 5 个结果". A count of 0 is reported as nothing found only when no
  // search is running, since a later chapter may still hold a match.
  const found = progress && {
    scanned: progress.chaptersScanned,
    chapters: chapterCount,
    count: progress.results.length,
  };
  return (
    <>
      {error && (
        <Text accessibilityRole="alert" tone="danger">
          {error}
        </Text>
      )}
      {found && (
        <Text accessibilityLiveRegion="polite" style={kit.meta}>
          {progress.limited
            ? fillCopy("已搜索 {scanned}/{chapters} 章 · {count} 个结果（最多显示 200 个）", found)
            : fillCopy("已搜索 {scanned}/{chapters} 章 · {count} 个结果", found)}
        </Text>
      )}
      {found?.count === 0 && !searching && <Text style={kit.meta}>没有找到匹配文字。</Text>}
    </>
  );
}

/** Whether the text goes on beyond it. Half a character at its end may have been left out. */
const isCut = (context: string) => context.length >= ebookContextLength - 1;
/**
 * A cut context may begin in the middle of a word, so everything up to its first space is dropped.
 * Were "ng after the rain" long enough to count as cut, the space at 2 would make it "…after the
 * rain". Without a space, `indexOf` gives -1 and the slice begins at 0, which keeps the whole
 * text.
 */
const wholeWordsBefore = (text: string) => (isCut(text) ? `…${text.slice(text.indexOf(" ") + 1)}` : text);
/**
 * The mirror image for the end: a cut "into the gar" loses what follows its last space and becomes
 * "into the…".
 */
const wholeWordsAfter = (text: string) => (isCut(text) ? `${text.slice(0, text.lastIndexOf(" "))}…` : text);

/**
 * The row is memoized, so it is drawn again only when one of these two changes identity.
 * `onChoose` therefore has to remain the same function between drawings of the list.
 */
type ResultRowProps = { result: EbookSearchResult; onChoose: (result: EbookSearchResult) => void };

/** A place that holds the text, with what stands around it. */
export const EbookResultRow = memo(function EbookResultRow({ result, onChoose }: ResultRowProps) {
  const kit = useMobileStyles();
  // `spineIndex` counts from 0 and the learner from 1, so the button for index 4 names chapter 5.
  const { before, text, after, spineIndex } = result;
  return (
    <View style={[kit.surface, styles.result]}>
      <Text localize={false} accessibilityLanguage="en" style={styles.passage}>
        {wholeWordsBefore(before)}
        <Text localize={false} style={styles.match}>
          {text}
        </Text>
        {wholeWordsAfter(after)}
      </Text>
      <Pill
        label={fillCopy("打开第 {chapter} 章的结果", { chapter: spineIndex + 1 })}
        onPress={() => onChoose(result)}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  part: { gap: 12, paddingBottom: 4 },
  result: { gap: 10, padding: 12 },
  passage: { fontSize: 15, lineHeight: 22 },
  match: { fontSize: 15, lineHeight: 22, fontWeight: "700" },
});
