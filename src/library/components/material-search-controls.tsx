import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { useRouter } from "expo-router";
import ArrowUpRight from "lucide-react-native/icons/arrow-up-right";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import { useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import type { ContentTag } from "@/model/content-tags";
import { Button, ButtonText } from "@/ui/button";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { tagFilterLabel } from "./material-tag-filter";
import { SearchField } from "./search-field";
import { useSearchText } from "./search-input";

type MaterialSearchControlsProps = {
  /** Whether the list around it is in view; a hidden one opens nothing. */
  active: boolean;
  /** Chinese copy that names the field. */
  label: string;
  onSearch: (words: string) => void;
  tags: readonly ContentTag[];
  onTagsChange: (tags: ContentTag[]) => void;
};

/** Searches one list of the learner's material by words and tags, and leads on to the search through all of it. */
export function MaterialSearchControls({
  active,
  label,
  onSearch,
  tags,
  onTagsChange,
}: MaterialSearchControlsProps) {
  const { colors, accents } = useThemeColors();
  const router = useRouter();
  const [typed, setTyped] = useSearchText(onSearch);
  const [searchingAll, setSearchingAll] = useState(false);
  /** The tags in the open sheet. They count only once they are applied. */
  const [draft, setDraft] = useState<readonly ContentTag[] | null>(null);

  const openTags = () => {
    setSearchingAll(false);
    setDraft(tags);
  };
  const searchAll = () => {
    Keyboard.dismiss();
    setSearchingAll(false);
    const params = { scope: "personal", q: typed.trim(), tags: tags.join(",") };
    router.navigate({ pathname: "/material-search", params });
  };

  return (
    <View style={styles.controls}>
      <View style={styles.row}>
        <SearchField
          placeholder={label}
          value={typed}
          onChangeText={setTyped}
          onFocus={() => setSearchingAll(true)}
          onSubmitEditing={() => setSearchingAll(false)}
        />
        <PressableView
          label={tagFilterLabel(tags.length)}
          aria-selected={tags.length > 0}
          aria-pressed={tags.length > 0}
          aria-expanded={draft !== null}
          onPress={openTags}
          style={[
            styles.filter,
            { backgroundColor: tags.length > 0 ? accents.accentSurfaceStrong : colors.secondary },
          ]}
        >
          <SlidersHorizontal size={18} color={colors.foreground} aria-hidden />
          {tags.length > 0 && (
            <Text localize={false} style={styles.count}>
              {tags.length}
            </Text>
          )}
        </PressableView>
      </View>
      {active && searchingAll && (
        <PressableView onPress={searchAll} style={styles.searchAll}>
          <Text size="sm" style={styles.strong}>
            搜索全部资料
          </Text>
          <ArrowUpRight size={16} color={colors.foreground} aria-hidden />
        </PressableView>
      )}
      {active && draft && (
        <TagSheet
          draft={draft}
          onChange={setDraft}
          onApply={() => onTagsChange([...draft])}
          onClose={() => setDraft(null)}
        />
      )}
    </View>
  );
}

type TagSheetProps = {
  draft: readonly ContentTag[];
  onChange: (tags: ContentTag[]) => void;
  onApply: () => void;
  onClose: () => void;
};

function TagSheet({ draft, onChange, onApply, onClose }: TagSheetProps) {
  const kit = useMobileStyles();
  return (
    <MaterialSheet title="筛选标签" scrollable onClose={onClose}>
      {(dismiss) => (
        <>
          <BottomSheetScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.tags}>
            <ContentTagSelector mode="unrestricted" hideLabel value={draft} onChange={onChange} />
          </BottomSheetScrollView>
          <View style={[styles.footer, { borderTopColor: kit.row.borderBottomColor }]}>
            <Button
              variant="outline"
              disabled={draft.length === 0}
              onPress={() => onChange([])}
              style={styles.action}
            >
              <ButtonText variant="outline">清除筛选</ButtonText>
            </Button>
            <Button onPress={() => dismiss(onApply)} style={styles.action}>
              <ButtonText>应用筛选</ButtonText>
            </Button>
          </View>
        </>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  controls: { gap: 8 },
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  filter: {
    minWidth: 44,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 5,
    paddingHorizontal: 12,
    borderRadius: 14,
  },
  count: { fontSize: 13, fontWeight: "700" },
  searchAll: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: 6, alignSelf: "flex-start" },
  strong: { fontWeight: "600" },
  tags: { paddingHorizontal: 20, paddingVertical: 8 },
  footer: { flexDirection: "row", gap: 10, paddingHorizontal: 20, paddingTop: 10, borderTopWidth: 1 },
  action: { flex: 1 },
});
