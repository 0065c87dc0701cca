import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Bookmark from "lucide-react-native/icons/bookmark";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { StyleSheet, View } from "react-native";
import { IconButton } from "@/ui/icon-button";
import { Text } from "@/ui/text";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import type { PlaybackData } from "../player/playback-data";

type PlaybackHeaderProps = {
  playback?: PlaybackData;
  onBack: () => void;
  onFavorite?: () => void;
  onMore?: () => void;
};

export function PlaybackHeader({ playback, onBack, onFavorite, onMore }: PlaybackHeaderProps) {
  return (
    <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
      <IconButton variant="player" Icon={ArrowLeft} label="返回" onPress={onBack} />
      <Text accessibilityRole="header" numberOfLines={1} localize={playback?.untitled} style={styles.title}>
        {playback?.title}
      </Text>
      {playback?.canFavorite && (
        <IconButton
          variant="player"
          Icon={Bookmark}
          label={playback.isFavorited ? "取消收藏" : "收藏"}
          filled={playback.isFavorited}
          active={playback.isFavorited}
          onPress={onFavorite}
        />
      )}
      {onMore && <IconButton variant="player" Icon={Ellipsis} label="更多" onPress={onMore} />}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: 4, minHeight: 48, paddingHorizontal: 10 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: "700" },
});
