/*
 * Renders the cues as a virtualised list, one card per row. The parent owns the active cue, the
 * selection and the look; the list turns them into per-row props, so that a row is active, looping
 * or selected only by comparison with its own index or id. Selection goes the other way: a card
 * calls `select`, which is completed here before the parent hears of it.
 */
import { FlashList, type FlashListRef } from "@shopify/flash-list";
import { type Ref, useState } from "react";
import { StyleSheet, View } from "react-native";
import { DataState } from "@/ui/data-state";
import { useStableFunctions } from "@/ui/use-stable-functions";
import type { PlaybackCue } from "../player/playback-data";
import type { SubtitleRangeSelection } from "../subtitle-range";
import { listDragEvents } from "./list-drag";
import { type CueActions, SubtitleCard, type SubtitleLook } from "./subtitle-card";

type SubtitleFeedProps = {
  ref: Ref<FlashListRef<PlaybackCue>>;
  cues: readonly PlaybackCue[];
  /**
   * Position in `cues`, not an id; a value that matches no row leaves no card active.
   */
  activeCueIndex: number;
  loopCurrentCue: boolean;
  look: SubtitleLook;
  /**
   * `select` is left out because the feed supplies its own, which needs the cues and the current
   * selection.
   */
  actions: Omit<CueActions, "select">;
  /** The one range that can be selected in the feed. */
  selection: SubtitleRangeSelection | undefined;
  onSelect: (selection: SubtitleRangeSelection | undefined) => void;
  onSelectionStart: (cue: PlaybackCue) => void;
  /** The list can be scrolled from now on. */
  onLoad: () => void;
  onScrollStart: () => void;
};

const cueId = ({ id }: PlaybackCue) => id;

/** The cues as a list. */
export function SubtitleFeed({
  ref,
  cues,
  activeCueIndex,
  loopCurrentCue,
  look,
  actions,
  selection,
  onSelect,
  onSelectionStart,
  onLoad,
  onScrollStart,
}: SubtitleFeedProps) {
  // Zero until the first layout, when `height || undefined` leaves the draw distance to FlashList.
  // After that it is one list height: a list 700 high prepares rows 700 beyond its edge.
  const [height, setHeight] = useState(0);

  // A new active line must redraw two cards, not all of them.
  const cueActions = useStableFunctions<CueActions>({
    ...actions,
    // `onSelectionStart` runs before `onSelect`, and only when the range lands on another cue than
    // the selected one. Stretching a range within a cue, or clearing it with undefined, reaches
    // `onSelect` alone.
    select(next) {
      const cue = next && cues.find(({ id }) => id === next.cueId);
      if (cue && selection?.cueId !== cue.id) onSelectionStart(cue);
      onSelect(next);
    },
  });

  return (
    <FlashList
      ref={ref}
      data={cues}
      keyExtractor={cueId}
      renderItem={({ item, index }) => (
        <SubtitleCard
          cue={item}
          index={index}
          active={index === activeCueIndex}
          looping={loopCurrentCue && index === activeCueIndex}
          selection={selection?.cueId === item.id ? selection : undefined}
          selecting={selection !== undefined}
          look={look}
          actions={cueActions}
        />
      )}
      extraData={[activeCueIndex, loopCurrentCue, look, selection]}
      showsVerticalScrollIndicator={false}
      ItemSeparatorComponent={Separator}
      contentContainerStyle={styles.content}
      ListEmptyComponent={<DataState title="暂无字幕" detail="该内容目前没有可显示的字幕轨道。" />}
      maintainVisibleContentPosition={{ disabled: true }}
      onLoad={onLoad}
      drawDistance={height || undefined}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      {...listDragEvents(onScrollStart)}
    />
  );
}

function Separator() {
  return <View style={styles.separator} />;
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 8, paddingVertical: 8 },
  separator: { height: 12 },
});
