import { FlashList, type FlashListRef } from "@shopify/flash-list";
import { useIsFocused } from "expo-router";
import { type ReactElement, useEffect, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import type { MobileContentItem } from "@/model/content-item";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout, contentColumnCount } from "@/ui/layout";
import { usePageEnd } from "@/ui/page-edges";
import { ListPosition, libraryScrollMemory } from "../list-position";
import { useFavoriteToggle } from "../use-favorite-toggle";
import { LibraryItem } from "./library-item";

type LibraryListProps = {
  /** Names the list of results: another one starts at its top. */
  listKey: string;
  items: MobileContentItem[];
  header: ReactElement;
  empty: ReactElement;
  footer: ReactElement;
  onEndReached: () => void;
};

const inset = 2 * spacing.gutter;
const Gap = () => <View style={styles.gap} />;

/** Any number of items as rows or as a grid, which finds back to its place after an item was opened. */
export function LibraryList({ listKey, items, header, empty, footer, onEndReached }: LibraryListProps) {
  const window = useWindowDimensions();
  const paddingBottom = usePageEnd();
  // A guess until the list is measured, so that it need not be drawn twice.
  const [width, setWidth] = useState(Math.min(window.width, adaptiveLayout.widePageWidth));
  const contentWidth = Math.max(0, width - inset);
  const columns = contentColumnCount(contentWidth);
  const favorites = useFavoriteToggle();

  const focused = useIsFocused();
  const list = useRef<FlashListRef<MobileContentItem>>(null);
  const [position] = useState(() => new ListPosition(libraryScrollMemory, listKey));
  const shown = () => ({ list: list.current, items, columns, focused });
  useEffect(() => {
    position.listChanged(listKey, list.current);
    void position.restore({ list: list.current, items, columns, focused });
  }, [position, listKey, items, columns, focused]);

  function measured(next: number) {
    // A covered screen measures nothing.
    if (next === 0 || next === width) return;
    if (contentColumnCount(next - inset) !== columns) position.columnsChange();
    setWidth(next);
  }

  return (
    <View style={styles.area} onLayout={({ nativeEvent }) => measured(nativeEvent.layout.width)}>
      <FlashList
        key={columns}
        ref={list}
        data={items}
        numColumns={columns}
        // The list follows the row in view to its new place. In other results that may be far down.
        keyExtractor={({ id }) => listKey + id}
        renderItem={({ item, index }) => (
          <LibraryItem
            item={item}
            index={index}
            columns={columns}
            width={contentWidth}
            isFavorited={favorites.isFavorited(item)}
            isSaving={favorites.isSaving(item.id)}
            onToggleFavorite={favorites.toggle}
            onOpen={(id) => position.opened(id)}
          />
        )}
        ItemSeparatorComponent={Gap}
        ListHeaderComponent={header}
        ListEmptyComponent={empty}
        ListFooterComponent={footer}
        contentContainerStyle={[styles.content, { paddingBottom }]}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => position.scrolled(nativeEvent.contentOffset.y, shown())}
        onScrollBeginDrag={() => position.dragged()}
        onLoad={() => void position.loaded(shown())}
        onEndReached={onEndReached}
        onEndReachedThreshold={0.4}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, width: "100%", maxWidth: adaptiveLayout.widePageWidth, alignSelf: "center" },
  content: { paddingTop: 4, paddingHorizontal: spacing.gutter },
  gap: { height: 10 },
});
