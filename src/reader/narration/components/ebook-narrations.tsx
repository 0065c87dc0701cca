import ArrowDown from "lucide-react-native/icons/arrow-down";
import { useRef, useState } from "react";
import { type FlatList, StyleSheet, useWindowDimensions, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { type EbookAudioListing, offeredChapter } from "../ebook-audio-listing";
import { ebookAudioVoices } from "../ebook-audio-voices";
import type { EbookEdition } from "../queries";
import { type Listening, useListening } from "../use-listening";
import { EbookAudioGeneration } from "./ebook-audio-generation";
import { EbookTrackPlayer } from "./ebook-track-player";
import { TrackList, type TrackRow } from "./track-list";

type EbookNarrationsProps = {
  edition: EbookEdition;
  chapter: number;
  title: string;
  listing: EbookAudioListing;
  /** Reads the listing anew; gives nothing when the book has changed meanwhile. */
  onRefresh: () => Promise<EbookAudioListing | undefined>;
};

/** In a lower window the player scrolls away with the paragraphs, which would have no room below it. */
const roomyHeight = 600;
/** Behind more of them nobody would look for what it takes to have another chapter narrated. */
const manyTracks = 60;

/** The narrations of a book with the one that is heard, and what it takes to have more of it narrated. */
export function EbookNarrations({ edition, chapter, title, listing, onRefresh }: EbookNarrationsProps) {
  const { colors } = useThemeColors();
  const { height, fontScale } = useWindowDimensions();
  const isRoomy = height >= roomyHeight * fontScale;
  const listening = useListening({ documentId: edition.documentId, title, listing, onRefresh });
  const { current, tracks, resume, heardId, play } = listening;
  const list = useRef<FlatList<TrackRow>>(null);
  const offer = offeredChapter(listing, chapter);
  // A pause of paid work withdraws the offer. The panel stays to say so, and can be pressed again afterwards.
  const [offered, setOffered] = useState(offer);
  if (offer && offer.index !== offered?.index) setOffered(offer);
  const controls = current && (
    <>
      <Controls listening={listening} listing={listing} title={title} />
      {offered && tracks.length > manyTracks && (
        <Pill
          icon={<ArrowDown size={14} color={colors.mutedForeground} aria-hidden />}
          label={fillCopy("生成第 {chapter} 章音频", { chapter: offered.index + 1 })}
          onPress={() => list.current?.scrollToEnd()}
        />
      )}
    </>
  );
  return (
    <>
      {isRoomy && controls}
      <TrackList
        ref={list}
        tracks={tracks}
        heardId={heardId ?? resume?.track.id}
        onPlay={(track) => {
          if (track.id !== heardId) play(track);
        }}
        header={isRoomy ? undefined : controls}
        empty={<DataState title="暂无可播放音频" detail={title} onRetry={() => void onRefresh()} />}
        footer={
          offered && <EbookAudioGeneration edition={edition} listing={listing} chapter={offered.index} />
        }
      />
    </>
  );
}

type ControlsProps = { listening: Listening; listing: EbookAudioListing; title: string };

/** Whose voice is heard, and the player or the button that opens it. */
function Controls({ listening, listing, title }: ControlsProps) {
  const kit = useMobileStyles();
  const { narrator, narrations, current, tracks, resume, heardId, play, choose } = listening;
  const voiceName = (voice: string) =>
    [...ebookAudioVoices, ...listing.voices].find(({ id }) => id === voice)?.name ?? voice;
  const [first] = tracks;
  return (
    <View style={styles.controls}>
      {title !== "" && (
        <Text
          accessibilityRole="header"
          aria-level={2}
          localize={false}
          numberOfLines={2}
          style={kit.sectionTitle}
        >
          {title}
        </Text>
      )}
      {narrations.length > 1 && (
        <SideBySide>
          {narrations.map(({ id, voice }) => (
            <Pill
              key={id}
              localize={false}
              label={voiceName(voice)}
              active={id === current?.id}
              onPress={() => choose(id)}
            />
          ))}
        </SideBySide>
      )}
      {heardId ? (
        <EbookTrackPlayer narrator={narrator} />
      ) : (
        <PrimaryButton
          onPress={() => {
            if (resume) play(resume.track, resume.seconds);
            else if (first) play(first);
          }}
        >
          {resume ? "继续播放" : "开始播放"}
        </PrimaryButton>
      )}
      {listening.hasUnsavedPlace && <DataState title="听书进度同步失败" onRetry={listening.retrySaving} />}
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { gap: 16, paddingBottom: 4 },
});
