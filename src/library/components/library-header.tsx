import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Search from "lucide-react-native/icons/search";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { IconButton } from "@/ui/icon-button";
import { Input } from "@/ui/input";
import { SegmentedTabList } from "@/ui/segmented-control";
import { Tabs } from "@/ui/tabs";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import { libraryTypeOptions } from "../library-filters";
import type { LibraryChoice } from "../use-library-choice";

type LibraryHeaderProps = { choice: LibraryChoice; onOpenFilters: () => void };

/** Scrolls with the list: the way back, the search and, by the kind of list, filters or type tabs. */
export function LibraryHeader({ choice, onOpenFilters }: LibraryHeaderProps) {
  const { colors } = useThemeColors();
  const { source, filter, tags } = choice.list;
  const history = source === "history";
  const goBack = useBack(history ? "/(tabs)/mine" : "/(tabs)");
  const filtered = tags.length > 0 || filter !== "all";
  return (
    <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
      <View style={styles.bar}>
        <IconButton Icon={ArrowLeft} label="返回" onPress={goBack} />
        <SearchField history={history} value={choice.typed} onChange={choice.setTyped} />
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
          <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tabs}>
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

type SearchFieldProps = { history: boolean; value: string; onChange: (text: string) => void };

function SearchField({ history, value, onChange }: SearchFieldProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const [focused, setFocused] = useState(false);
  const borderColor = focused ? colors.primary : colors.secondary;
  return (
    <View style={[styles.search, { backgroundColor: colors.secondary, borderColor }]}>
      <Search size={18} color={colors.mutedForeground} aria-hidden />
      <Input
        accessibilityLabel={copy(history ? "搜索学习历史" : "搜索内容")}
        placeholder={history ? "搜索学习历史…" : "搜索视频、播客、书籍…"}
        style={styles.input}
        returnKeyType="search"
        autoCapitalize="none"
        autoCorrect={false}
        value={value}
        onChangeText={onChange}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
      />
      {value !== "" && <IconButton variant="plain" Icon={X} label="清除搜索" onPress={() => onChange("")} />}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: 8, paddingBottom: 12 },
  bar: { flexDirection: "row", alignItems: "center", gap: 8, marginLeft: -10 },
  search: {
    flex: 1,
    minWidth: 0,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    borderWidth: 1,
    borderRadius: 14,
    paddingLeft: 12,
  },
  // Browsers give a field a width of its own and squeeze what stands beside it.
  input: {
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingHorizontal: 6,
    borderColor: "transparent",
    // The frame around it shows the focus.
    outlineStyle: "solid",
    outlineWidth: 0,
    backgroundColor: "transparent",
    fontSize: 15,
  },
  // The line below the tabs runs on to the end of the row. As wide as the window, the row would squeeze its tabs.
  tabs: { flexGrow: 1, flexDirection: "column", alignSelf: "flex-start", minWidth: "100%" },
});
