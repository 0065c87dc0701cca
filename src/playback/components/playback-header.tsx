/*
 * Draws the bar above the player with a back button, the episode's title and, where the caller
 * supplies them, the favorite and more buttons. It keeps no state and only passes presses on.
 */
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { StyleSheet, View } from "react-native";
import { FavoriteButton } from "@/library/favorite-button";
import type { Favorite } from "@/library/use-favorite-toggle";
import { IconButton } from "@/ui/icon-button";
import { Text } from "@/ui/text";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import type { PlaybackData } from "../player/playback-data";

/**
 * Only onBack is required, so the bar can be drawn, and left, before the playback data is there;
 * the title is then blank.
 */
type PlaybackHeaderProps = {
  playback?: PlaybackData;
  favorite?: Favorite;
  onBack: () => void;
  onMore?: () => void;
};

export function PlaybackHeader({ playback, favorite, onBack, onMore }: PlaybackHeaderProps) {
  // The title is localized only when the episode is marked untitled, so a real title is shown as
  // written.
  return (
    <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
      <IconButton variant="player" Icon={ArrowLeft} label="返回" onPress={onBack} />
      <Text accessibilityRole="header" numberOfLines={1} localize={playback?.untitled} style={styles.title}>
        {playback?.title}
      </Text>
      {favorite && (
        <FavoriteButton
          variant="player"
          isFavorited={favorite.isFavorited}
          active={favorite.isFavorited}
          onPress={favorite.toggle}
        />
      )}
      {onMore && <IconButton variant="player" Icon={Ellipsis} label="更多" onPress={onMore} />}
    </View>
  );
}

/**
 * The title takes all the free width even when blank, which keeps the buttons after it at the far
 * edge.
 */
const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: 4, minHeight: 48, paddingHorizontal: 10 },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: "700" },
});
