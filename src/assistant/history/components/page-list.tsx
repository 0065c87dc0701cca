/*
 * Wraps FlashList for pages where the list itself scrolls, in a centred column of limited width.
 * The caller's props are spread after the defaults but before the content style, so they can
 * replace the row keys or the separator, but not the padding.
 */
import { FlashList, type FlashListProps } from "@shopify/flash-list";
import { StyleSheet, View } from "react-native";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { usePageEnd } from "@/ui/page-edges";

const Gap = () => <View style={styles.gap} />;

type PageListProps<Item> = Omit<FlashListProps<Item>, "ref" | "contentContainerStyle"> & {
  /** Names the choice of rows: another one starts at its top. */
  listKey: string;
};

/** A long list that is all of a full-screen page. */
export function PageList<Item extends { id: string }>({ listKey, ...props }: PageListProps<Item>) {
  const paddingBottom = usePageEnd();
  return (
    <View style={styles.area}>
      <FlashList
        keyExtractor={({ id }) => listKey + id}
        ItemSeparatorComponent={Gap}
        keyboardShouldPersistTaps="handled"
        {...props}
        contentContainerStyle={[styles.content, { paddingBottom }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1, alignSelf: "center", width: "100%", maxWidth: adaptiveLayout.formWidth },
  content: { paddingHorizontal: spacing.gutter },
  gap: { height: 10 },
});
