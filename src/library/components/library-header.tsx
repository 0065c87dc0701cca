/*
 * Heads the library list in two forms, told apart by `source`. The learning history narrows by
 * type right here, with tabs; other lists get a button that leaves opening the filters to the
 * parent. Search text and type live in `choice`, so the header only shows them and reports
 * changes.
 */
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import { ScrollView, StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { IconButton } from "@/ui/icon-button";
import { SegmentedTabList } from "@/ui/segmented-control";
import { Tabs } from "@/ui/tabs";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import { libraryTypeOptions } from "../library-filters";
import type { LibraryChoice } from "../use-library-choice";
import { SearchField } from "./search-field";

type LibraryHeaderProps = { choice: LibraryChoice; onOpenFilters: () => void };

/** Scrolls with the list: the way back, the search and, by the kind of list, filters or type tabs. */
export function LibraryHeader({ choice, onOpenFilters }: LibraryHeaderProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const { source, filter, tags } = choice.list;
  const history = source === "history";
  // The history hands `useBack` the `mine` tab, any other source the root of the tabs.
  const goBack = useBack(history ? "/(tabs)/mine" : "/(tabs)");
  // Tints the filter button. Only tags and type count: with no tags and the type "all" it keeps
  // its default colour, whatever level or language is set.
  const filtered = tags.length > 0 || filter !== "all";
  // `Tabs` reports the change of type, while the list inside it only draws the options; both get
  // the same `filter` and must agree. With `keyboardShouldPersistTaps` a tab reacts to the first
  // tap while the search keyboard is open; otherwise that tap would only close the keyboard.
  return (
    <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
      <View style={styles.bar}>
        <IconButton Icon={ArrowLeft} label="返回" onPress={goBack} />
        <SearchField
          accessibilityLabel={copy(history ? "搜索学习历史" : "搜索内容")}
          placeholder={history ? "搜索学习历史…" : "搜索视频、播客、书籍…"}
          clearLabel="清除搜索"
          value={choice.typed}
          onChangeText={choice.setTyped}
        />
        {!history && (
          <IconButton
            Icon={SlidersHorizontal}
            label="打开筛选"
            color={filtered ? colors.primary : undefined}
            onPress={onOpenFilters}
          />
        )}
      </View>
      {history && (
        <Tabs value={filter} onValueChange={choice.setFilter}>
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.tabs}
          >
            <SegmentedTabList
              variant="underline"
              label="内容类型"
              options={libraryTypeOptions}
              value={filter}
            />
          </ScrollView>
        </Tabs>
      )}
    </View>
  );
}

/**
 * The negative margin moves the search bar alone to the left; the tabs keep the edge of the
 * header.
 */
const styles = StyleSheet.create({
  header: { gap: 8, paddingBottom: 12 },
  bar: { flexDirection: "row", alignItems: "center", gap: 8, marginLeft: -10 },
  // The line below the tabs runs on to the end of the row. As wide as the window, the row would squeeze its tabs.
  tabs: { flexGrow: 1, flexDirection: "column", alignSelf: "flex-start", minWidth: "100%" },
});
