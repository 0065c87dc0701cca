/*
 * Lays the cover of a collection beside its subtitle, description, tags and item count. It fetches
 * nothing: both props come from the caller, and texts that are empty or say the same thing twice
 * are left out.
 */
import { StyleSheet, View } from "react-native";
import { itemsSummary } from "@/server/data/content-records";
import { ContentTags } from "@/ui/content-tags";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { CollectionSummary } from "../collection-records";
import { CollectionCover } from "./collection-cover";

type CollectionSummaryCardProps = { collection: CollectionSummary; itemCount: number };

/** What a collection is about. */
export function CollectionSummaryCard({ collection, itemCount }: CollectionSummaryCardProps) {
  const kit = useMobileStyles();
  const { cover, subtitle, description, tags } = collection;
  // Without subtitle and description the count takes the title style, so that the card still has a
  // leading line. With either of them it steps back to the small style.
  return (
    <Surface style={styles.card}>
      <CollectionCover uri={cover} />
      <View style={kit.rowCopy}>
        {subtitle !== "" && (
          <Text localize={false} style={kit.cardTitle}>
            {subtitle}
          </Text>
        )}
        {description !== "" && description !== subtitle && (
          <Text localize={false} style={kit.subtitle}>
            {description}
          </Text>
        )}
        <ContentTags tags={tags} />
        <Text style={subtitle || description ? kit.meta : kit.cardTitle}>{itemsSummary(itemCount)}</Text>
      </View>
    </Surface>
  );
}

const styles = StyleSheet.create({ card: { flexDirection: "row", alignItems: "center" } });
