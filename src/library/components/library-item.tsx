import { StyleSheet, View } from "react-native";
import type { MobileContentItem } from "@/model/content-item";
import { ContentCard } from "@/ui/content-card";
import { ContentRow } from "@/ui/content-row";
import { adaptiveLayout } from "@/ui/layout";
import { useThemeColors } from "@/ui/theme";
import { contentHref } from "../content-href";
import { FavoriteButton } from "../favorite-button";

const { gridGap } = adaptiveLayout;

type LibraryItemProps = {
  item: MobileContentItem;
  /** Of all rows together, counted from the first. */
  index: number;
  columns: number;
  /** Of the whole list. */
  width: number;
  isFavorited: boolean;
  /** The mark is being saved. */
  isSaving: boolean;
  onToggleFavorite: (item: MobileContentItem) => void;
  onOpen: (id: string) => void;
};

/** A card where several stand side by side, else a row. */
export function LibraryItem({ item, index, columns, width, ...actions }: LibraryItemProps) {
  const { colors } = useThemeColors();
  const open = { href: contentHref(item), onOpen: () => actions.onOpen(item.id) };
  const favorite = item.canFavorite && (
    <FavoriteButton
      isFavorited={actions.isFavorited}
      disabled={actions.isSaving}
      onPress={() => actions.onToggleFavorite(item)}
    />
  );
  if (columns === 1) {
    const action = item.kind === "reading" ? "读" : "播放";
    return <ContentRow item={item} action={action} accessory={favorite || undefined} {...open} />;
  }
  const cardWidth = (width - (columns - 1) * gridGap) / columns;
  // The list's own columns have no gaps: each card moves over a little so that all gaps are equal.
  const shift = ((index % columns) * gridGap) / columns;
  return (
    <View style={{ width: cardWidth, marginLeft: shift }}>
      <ContentCard item={item} width={cardWidth} {...open} />
      {favorite && <View style={[styles.onCover, { backgroundColor: colors.card }]}>{favorite}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  onCover: { position: "absolute", top: 18, right: 18, borderRadius: 999 },
});
