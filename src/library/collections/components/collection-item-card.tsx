import ListVideo from "lucide-react-native/icons/list-video";
import { StyleSheet, View } from "react-native";
import { formatPlaybackTime } from "@/model/playback-time";
import { ContentMetadata } from "@/ui/content-metadata";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { ProgressBar } from "@/ui/progress-bar";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { CollectionItem } from "../collection-records";
import { itemProgressText } from "../item-progress";
import { CheckCard } from "./check-card";
import { CollectionCover } from "./collection-cover";

export type ItemManagement = {
  selected: boolean;
  /** Nothing more can be selected. */
  full: boolean;
  busy: boolean;
  /** Only where the list shows the collection's own order. */
  move?: { isFirst: boolean; isLast: boolean; by: (direction: "up" | "down") => void };
  onToggle: () => void;
  onRemove: () => void;
};

type CollectionItemCardProps = {
  item: CollectionItem;
  /** In the whole list, counted from 1. */
  position: number;
  document: boolean;
  /** Present while the learner puts the collection in order. */
  manage?: ItemManagement;
  onOpen: () => void;
};

/** One episode or document of a collection. */
export function CollectionItemCard({ item, position, document, manage, onOpen }: CollectionItemCardProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const { material, playlists } = item;
  const title = material?.title ?? "内容暂不可用";
  return (
    <Surface style={styles.card}>
      {manage && (
        <CheckCard
          bare
          title={title}
          localize={!material}
          state={manage.selected ? "已选择" : "选择内容"}
          checked={manage.selected}
          disabled={manage.busy || (manage.full && !manage.selected)}
          onToggle={manage.onToggle}
        />
      )}
      <View style={styles.row}>
        <Text localize={false} style={[kit.meta, styles.position]}>
          {position}
        </Text>
        {material?.cover && <CollectionCover uri={material.cover} />}
        <PressableView disabled={!material} onPress={onOpen} style={styles.main}>
          <Text numberOfLines={2} localize={!material} style={kit.rowTitle}>
            {title}
          </Text>
          {material && <MaterialFacts material={material} />}
        </PressableView>
      </View>
      {material && <CollectionItemProgress progress={item.progress} document={document} />}
      {playlists.map((playlist) => (
        <View key={playlist.id} style={styles.playlist}>
          <ListVideo size={14} color={colors.mutedForeground} aria-hidden />
          <Text numberOfLines={1} localize={false} style={[kit.meta, styles.playlistTitle]}>
            {playlist.title}
          </Text>
        </View>
      ))}
      {manage && <ItemActions {...manage} />}
    </Surface>
  );
}

function MaterialFacts({ material }: { material: NonNullable<CollectionItem["material"]> }) {
  const kit = useMobileStyles();
  const { author, duration, level, tags } = material;
  const line = [author, duration && formatPlaybackTime(duration)].filter(Boolean).join(" · ");
  return (
    <>
      {line !== "" && (
        <Text numberOfLines={1} localize={false} style={kit.meta}>
          {line}
        </Text>
      )}
      {(level || tags.length > 0) && <ContentMetadata meta="" level={level ?? undefined} tags={tags} />}
    </>
  );
}

function CollectionItemProgress({
  progress,
  document,
}: Pick<CollectionItem, "progress"> & { document: boolean }) {
  const kit = useMobileStyles();
  return (
    <View style={styles.progress}>
      <Text style={kit.meta}>{itemProgressText(progress, document)}</Text>
      <ProgressBar value={progress?.progressPercent ?? 0} />
    </View>
  );
}

function ItemActions({ busy, move, onRemove }: ItemManagement) {
  return (
    <SideBySide>
      {move && (
        <>
          <Pill label="上移" disabled={busy || move.isFirst} onPress={() => move.by("up")} />
          <Pill label="下移" disabled={busy || move.isLast} onPress={() => move.by("down")} />
        </>
      )}
      <Pill label="移除" disabled={busy} onPress={onRemove} />
    </SideBySide>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  position: { minWidth: 18, textAlign: "right", fontVariant: ["tabular-nums"] },
  main: { flex: 1, minWidth: 0, minHeight: 44, justifyContent: "center", gap: 4 },
  progress: { gap: 6 },
  playlist: { flexDirection: "row", alignItems: "center", gap: 6 },
  playlistTitle: { flex: 1 },
});
