/*
 * Lays the paragraphs out in rows of as many columns as the width allows, and keeps the heard one
 * in view. Every row has the same computed height, so the list can jump to a far row without
 * measuring those before it. Scroll offset and view height are kept in refs, and an effect
 * compares them with the heard row whenever that changes.
 */
import { memo, type ReactElement, type RefObject, useEffect, useRef } from "react";
import { FlatList, StyleSheet, useWindowDimensions, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { usePageEnd } from "@/ui/page-edges";
import { Pill } from "@/ui/pill";
import { useStableFunctions } from "@/ui/use-stable-functions";
import type { EbookTrack } from "../ebook-audio-listing";

/** Paragraphs that stand side by side. */
export type TrackRow = EbookTrack[];

type TrackListProps = {
  ref: RefObject<FlatList<TrackRow> | null>;
  tracks: EbookTrack[];
  /** The one that is heard, or would be heard next. */
  heardId: string | undefined;
  onPlay: (track: EbookTrack) => void;
  /**
   * When it is given, the list opens at its top and no longer follows the heard paragraph.
   */
  header: ReactElement | undefined;
  empty: ReactElement;
  footer: ReactElement | undefined;
};

const rowHeight = 42;
/** Holds the name of a late part of a late chapter. */
const columnWidth = 165;

/** The paragraphs of a narration. A novel has thousands, so the list opens at the one that is heard and moves on with it. */
export function TrackList({ ref, tracks, heardId, onPlay, header, empty, footer }: TrackListProps) {
  const { width, fontScale } = useWindowDimensions();
  const paddingBottom = usePageEnd();
  const room = Math.min(width, adaptiveLayout.pageWidth) - 2 * spacing.gutter;
  // Larger type needs wider columns: a room of 360 holds two at font scale 1 (360 / 165), but one
  // at 1.5 (360 / 247.5). There is at least one, which also keeps the divisions below from
  // dividing by zero.
  const columns = Math.max(1, Math.floor(room / (columnWidth * fontScale)));
  const rows = Array.from({ length: Math.ceil(tracks.length / columns) }, (_, row) =>
    tracks.slice(row * columns, (row + 1) * columns),
  );
  // The row style and getItemLayout both use this height. If they differed, jumps would land on
  // the wrong row.
  const length = rowHeight * fontScale;
  // With two columns, the paragraph at index 7 is in row 3. One that isn't found gives -1 for any
  // number of columns.
  const heardRow = Math.floor(tracks.findIndex(({ id }) => id === heardId) / columns);
  const firstRow = header ? 0 : Math.max(0, heardRow - 1);

  // Starts from the offset the list opens at, since no scroll event has come yet. Until the layout
  // reports a height, no row counts as seen.
  const view = useRef({ top: firstRow * length, height: 0 });
  const shownRow = useRef(heardRow);
  const follows = !header;
  useEffect(() => {
    const { top, height } = view.current;
    // Only a row that is wholly in view counts. With rows of 42, a top of 84 and a height of 400,
    // these are rows 2 to 10.
    const isSeen = (row: number) => row * length >= top && (row + 1) * length <= top + height;
    const hasMovedOn = heardRow >= 0 && isSeen(shownRow.current) && !isSeen(heardRow);
    // Has to come after the comparison, which needs the row heard before.
    shownRow.current = heardRow;
    // Who has scrolled away is looking for something else.
    if (follows && hasMovedOn) ref.current?.scrollToIndex({ index: heardRow, viewPosition: 0.3 });
  }, [ref, follows, heardRow, length]);

  // The pills are memoised, and a handler with a new identity on each render would redraw them
  // all.
  const { play } = useStableFunctions({ play: onPlay });
  return (
    <FlatList
      ref={ref}
      data={rows}
      keyExtractor={(row) => row[0]?.id ?? ""}
      renderItem={({ item: row }) => (
        <View style={[styles.row, { height: length }]}>
          {row.map((track) => (
            <View key={track.id} style={{ width: `${100 / columns}%` }}>
              <TrackPill track={track} heard={track.id === heardId} onPlay={play} />
            </View>
          ))}
        </View>
      )}
      getItemLayout={(_, index) => ({ length, offset: length * index, index })}
      initialScrollIndex={firstRow}
      windowSize={3}
      ListHeaderComponent={header}
      ListHeaderComponentStyle={styles.header}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      ListFooterComponentStyle={styles.footer}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={100}
      onScroll={({ nativeEvent }) => {
        view.current.top = nativeEvent.contentOffset.y;
      }}
      onLayout={({ nativeEvent }) => {
        view.current.height = nativeEvent.layout.height;
      }}
      contentContainerStyle={{ paddingBottom }}
    />
  );
}

type TrackPillProps = { track: EbookTrack; heard: boolean; onPlay: (track: EbookTrack) => void };

const TrackPill = memo(function TrackPill({ track, heard, onPlay }: TrackPillProps) {
  const place = { chapter: track.spineIndex + 1, part: track.index + 1 };
  return (
    <Pill
      label={fillCopy("第 {chapter} 章 · 第 {part} 段", place)}
      active={heard}
      onPress={() => onPlay(track)}
    />
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row" },
  header: { paddingBottom: 8 },
  footer: { paddingTop: 8 },
});
