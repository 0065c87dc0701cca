import { StyleSheet, View } from "react-native";
import { formatPlaybackTime } from "@/model/playback-time";
import { itemsSummary } from "@/server/data/content-records";
import { ContentMetadata } from "@/ui/content-metadata";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableLink } from "@/ui/pressable-link";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { CollectionCover } from "../../collections/components/collection-cover";
import { DocumentReadingSummary } from "../../components/document-reading-summary";
import { type FavoriteRecord, favoriteHref, isDocumentTab } from "../favorite-records";

type FavoriteCardProps = {
  record: FavoriteRecord;
  locked: boolean;
  onPlace: () => void;
  onUnfavorite: () => void;
};

/** A favorite on the screen of its own, with its actions in sight. */
export function FavoriteCard({ record, locked, onPlace, onUnfavorite }: FavoriteCardProps) {
  const kit = useMobileStyles();
  const { tab, title, subtitle, author, duration, level, itemCount, tags } = record;
  return (
    <Surface style={styles.card}>
      <PressableLink href={favoriteHref(record)} style={styles.main}>
        <CollectionCover uri={record.cover} />
        <View style={kit.rowCopy}>
          <Text numberOfLines={2} localize={!title} style={kit.rowTitle}>
            {title ?? "未命名内容"}
          </Text>
          {[subtitle, author].map(
            (line, index) =>
              line && (
                <Text
                  key={index === 0 ? "subtitle" : "author"}
                  numberOfLines={2}
                  localize={false}
                  style={kit.meta}
                >
                  {line}
                </Text>
              ),
          )}
          {isDocumentTab(tab) ? (
            <DocumentReadingSummary document={{ ...record, progress: { percent: record.progress } }} />
          ) : (
            Boolean(duration) && (
              <Text localize={false} style={kit.meta}>
                {formatPlaybackTime(duration ?? 0)}
              </Text>
            )
          )}
          {itemCount !== undefined && <Text style={kit.meta}>{itemsSummary(itemCount)}</Text>}
          {(level || tags.length > 0) && <ContentMetadata meta="" level={level} tags={tags} />}
        </View>
      </PressableLink>
      <SideBySide>
        <Pill label="取消收藏" disabled={locked} onPress={onUnfavorite} />
        {tab !== "collections" && <Pill label="加入合集" onPress={onPlace} />}
      </SideBySide>
    </Surface>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1, justifyContent: "space-between" },
  main: { flexDirection: "row", alignItems: "flex-start", gap: 12 },
});
