import { StyleSheet, View } from "react-native";
import { itemsSummary } from "@/server/data/content-records";
import { ContentMetadata } from "@/ui/content-metadata";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableLink } from "@/ui/pressable-link";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { CollectionSummary } from "../collection-records";
import { CollectionCover } from "./collection-cover";
import { collectionTypes } from "./collection-editor";

type CollectionCardProps = {
  collection: CollectionSummary;
  favoritesLocked: boolean;
  onToggleFavorite: () => void;
  onEdit: () => void;
};

/** One collection of a list, with what the learner can do about it. */
export function CollectionCard({
  collection,
  favoritesLocked,
  onToggleFavorite,
  onEdit,
}: CollectionCardProps) {
  const kit = useMobileStyles();
  const { id, title, untitled, subtitle, mine, isDefault, isFavorited, itemCount, levelRange, tags } =
    collection;
  const type = collectionTypes.find(({ value }) => value === collection.type);
  return (
    <Surface style={styles.card}>
      <PressableLink href={{ pathname: "/collection-detail", params: { id } }} style={styles.main}>
        <CollectionCover uri={collection.cover} />
        <View style={kit.rowCopy}>
          <Text numberOfLines={2} localize={untitled} style={kit.rowTitle}>
            {title}
          </Text>
          {subtitle !== "" && (
            <Text numberOfLines={2} localize={false} style={kit.meta}>
              {subtitle}
            </Text>
          )}
          <View style={styles.facts}>
            <Text style={kit.meta}>{type?.label}</Text>
            {itemCount !== undefined && <Text style={kit.meta}>{itemsSummary(itemCount)}</Text>}
          </View>
          {(levelRange || tags.length > 0) && (
            <ContentMetadata meta="" level={levelRange ?? undefined} tags={tags} />
          )}
        </View>
      </PressableLink>
      {!mine && collection.canFavorite && (
        <Pill
          label={isFavorited ? "取消收藏" : "收藏合集"}
          active={isFavorited}
          disabled={favoritesLocked}
          onPress={onToggleFavorite}
        />
      )}
      {mine && !isDefault && <Pill label="编辑合集" onPress={onEdit} />}
    </Surface>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1, justifyContent: "space-between" },
  main: { flexDirection: "row", alignItems: "flex-start", gap: 12 },
  facts: { flexDirection: "row", flexWrap: "wrap", columnGap: 10 },
});
