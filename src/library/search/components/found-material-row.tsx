/*
 * Draws one search result as a row, with a favorite button beside it and an alert below when
 * changing its mark failed. It keeps no state: the list above says whether the row is locked or
 * failed and carries out the toggle. Collections differ from other materials in their link and in
 * when the button shows.
 */
import { View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { ContentRow } from "@/ui/content-row";
import { disabledLook } from "@/ui/pressable-view";
import { contentHref } from "../../content-href";
import { FavoriteButton } from "../../favorite-button";
import type { FoundMaterial } from "../found-material";

type FoundMaterialRowProps = {
  found: FoundMaterial;
  /** The last change of its mark failed. */
  failed: boolean;
  /**
   * Dims the button and stops presses while a change of a mark is under way.
   */
  locked: boolean;
  onToggleFavorite: () => void;
};

export function FoundMaterialRow({ found, failed, locked, onToggleFavorite }: FoundMaterialRowProps) {
  const copy = useZavCopy();
  const { item, about, favoriteKind, itemCount } = found;
  const collection = favoriteKind === "collection";
  // Compared with undefined, so that an empty collection still shows its count of 0.
  const meta = itemCount === undefined ? item.meta : copy(fillCopy("{count} 项资料", { count: itemCount }));
  // A collection can be let go of here, and is marked where all of them are.
  const canToggle = collection ? item.isFavorited : item.canFavorite;
  return (
    <View>
      <ContentRow
        item={{ ...item, meta }}
        titleLines={2}
        about={about}
        href={collection ? { pathname: "/collection-detail", params: { id: item.id } } : contentHref(item)}
        accessory={
          canToggle && (
            <View style={locked && disabledLook}>
              <FavoriteButton
                isFavorited={item.isFavorited}
                label={item.isFavorited ? copy("取消收藏", "Unsave") : copy("收藏", "Save")}
                disabled={locked}
                onPress={onToggleFavorite}
              />
            </View>
          )
        }
      />
      {failed && <AlertText>收藏更新失败，请重试。</AlertText>}
    </View>
  );
}
