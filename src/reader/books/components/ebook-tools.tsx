/*
 * Joins search and bookmarks in one sheet with a single scrolling list: the search field is its
 * header, the results are its rows, and the bookmarks are its footer. The search store and the
 * unsaved bookmark name live in the outer component, which stays mounted while `open` is false, so
 * both outlast the closing of the sheet. A chosen result or bookmark is passed to `dismiss` as a
 * callback that then calls `onSelect`.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { type ReactElement, useCallback, useDeferredValue, useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import type { EbookLocator } from "@/model/ebook-locator";
import { MaterialSheet } from "@/ui/material-sheet";
import { useStableFunctions } from "@/ui/use-stable-functions";
import type { EbookSearchResult } from "../ebook-search";
import {
  createEbookSearch,
  type EbookSearchStore,
  type SearchedBook,
  useEbookSearchResults,
} from "../ebook-search-state";
import { type CurrentEbookPlace, EbookBookmarksPart } from "./ebook-bookmarks-part";
import { EbookResultRow, EbookSearchPart } from "./ebook-search-part";

type MobileEbookToolsProps = SearchedBook & {
  documentId: string;
  open: boolean;
  onClose: () => void;
  getCurrentLocation: () => CurrentEbookPlace | undefined;
  /** Moves the reader there; `text` is what a search found. */
  onSelect: (locator: EbookLocator, text?: string) => void;
};

/** Search and bookmarks of a book. What was found stays for the next time the sheet is opened. */
export function MobileEbookTools(props: MobileEbookToolsProps) {
  // What is left over in `book` is the `SearchedBook` part of the props, handed whole to
  // `search.start`.
  const { documentId, open, onClose, getCurrentLocation, onSelect, ...book } = props;
  // The function itself is passed, not its result, so React calls it for the first drawing only
  // and later ones keep the same store.
  const [search] = useState(createEbookSearch);
  const [name, setName] = useState("");
  // `search.stop` is returned as the cleanup and not called here: it runs when `open` turns false,
  // and when the component goes away while open. A search thus does not go on behind a closed
  // sheet. The effect has to stand above the early return, because hooks must run in every
  // drawing.
  useEffect(() => (open ? search.stop : undefined), [open, search]);

  if (!open) return null;
  return (
    <MaterialSheet title="搜索与书签" scrollable share="85%" closeLabel="关闭书籍工具" onClose={onClose}>
      {(dismiss) => (
        <ToolsList
          search={search}
          onChoose={(locator, text) => dismiss(() => onSelect(locator, text))}
          header={
            <EbookSearchPart
              search={search}
              chapterCount={book.chapterCount}
              onSearch={() => void search.start(book)}
            />
          }
          footer={
            <EbookBookmarksPart
              documentId={documentId}
              name={name}
              getCurrentLocation={getCurrentLocation}
              contentChecksum={book.contentChecksum}
              onName={setName}
              onChoose={(locator) => dismiss(() => onSelect(locator))}
            />
          }
        />
      )}
    </MaterialSheet>
  );
}

type ToolsListProps = {
  search: EbookSearchStore;
  onChoose: (locator: EbookLocator, text: string) => void;
  header: ReactElement;
  footer: ReactElement;
};

function ToolsList({ search, onChoose, header, footer }: ToolsListProps) {
  // Drawn in free moments: the search goes on meanwhile, and so does the learner.
  const results = useDeferredValue(useEbookSearchResults(search));
  // `onChoose` is a new function each time the sheet is drawn. `renderItem` and the memoized rows
  // rest on `choose` staying the same; otherwise each new batch of results would redraw the rows
  // already there.
  const { choose } = useStableFunctions({
    choose: ({ locator, text }: EbookSearchResult) => onChoose(locator, text),
  });
  const renderItem = useCallback(
    ({ item }: { item: EbookSearchResult }) => <EbookResultRow result={item} onChoose={choose} />,
    [choose],
  );
  // Rows are told apart by their `cfi`, so two results must not share one. A `windowSize` of 5
  // keeps about two screens of rows above and two below the visible one.
  return (
    <BottomSheetFlatList
      data={results}
      initialNumToRender={4}
      // What lies further down need not be drawn while the search still runs.
      windowSize={5}
      maxToRenderPerBatch={1}
      keyExtractor={({ locator }: EbookSearchResult) => locator.cfi}
      renderItem={renderItem}
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      contentContainerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 20, paddingBottom: 24 },
});
