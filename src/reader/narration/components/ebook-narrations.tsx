import { useEffect, useState, useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { sessionGeneration } from "@/server/session/auth-status";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { currentNarration, type EbookAudioListing, playable, resumePlace } from "../ebook-audio-listing";
import { ebookAudioVoices } from "../ebook-audio-voices";
import { ListeningPlaces } from "../listening-places";
import type { Telling } from "../narrator";
import { type EbookEdition, saveListeningPlace } from "../queries";
import { useNarrator } from "../use-narrator";
import { EbookAudioGeneration } from "./ebook-audio-generation";
import { EbookTrackPlayer } from "./ebook-track-player";

type EbookNarrationsProps = {
  edition: EbookEdition;
  chapter: number;
  title: string;
  listing: EbookAudioListing;
  /** Reads the listing anew; gives nothing when the book has changed meanwhile. */
  onRefresh: () => Promise<EbookAudioListing | undefined>;
};

const tracksOf = ({ audios }: EbookAudioListing, audioId: string) => {
  const narration = audios.find(({ id }) => id === audioId);
  return narration ? playable(narration) : [];
};

function createPlaces() {
  const session = sessionGeneration();
  return new ListeningPlaces({
    send: saveListeningPlace,
    isSameAccount: () => session === sessionGeneration(),
  });
}

/** The narrations of a book with the one that is heard, and what it takes to have more of it narrated. */
export function EbookNarrations({ edition, chapter, title, listing, onRefresh }: EbookNarrationsProps) {
  const kit = useMobileStyles();
  const { documentId } = edition;
  const [chosenId, setChosenId] = useState<string>();
  const [places] = useState(createPlaces);
  const hasUnsavedPlace = useSyncExternalStore(places.subscribe, places.hasFailed);
  const narrator = useNarrator({
    title,
    onPlace: ({ audioId, track }, seconds) =>
      places.save({ documentId, audioId, paragraphId: track.id, seconds }),
    next: ({ audioId, track }) => {
      const tracks = tracksOf(listing, audioId);
      const following = tracks[tracks.findIndex(({ id }) => id === track.id) + 1];
      return following && { audioId, track: following };
    },
    renew: async ({ audioId, track }) => {
      const fresh = await onRefresh();
      const same = fresh && tracksOf(fresh, audioId).find(({ id }) => id === track.id);
      return same && { audioId, track: same };
    },
  });
  const telling = useSyncExternalStore(narrator.subscribe, () => narrator.getState().telling);

  const { narrations, current } = currentNarration(listing, chosenId);
  const tracks = current ? playable(current) : [];
  const place = useSyncExternalStore(places.subscribe, () => current && places.latestOf(current.id));
  const resume = resumePlace(tracks, place ?? current?.progress);
  const isTold = (each: Telling) =>
    each.audioId === current?.id && tracks.some(({ id }) => id === each.track.id);
  const isOpen = telling !== undefined && isTold(telling);
  const isStray = telling !== undefined && !isOpen;
  useEffect(() => {
    if (isStray) narrator.stop();
  }, [isStray, narrator]);

  const generation = listing.enabled && listing.generationChecksEdition && (
    <EbookAudioGeneration {...{ edition, listing }} initialChapter={chapter} />
  );
  const [first] = tracks;
  if (!current || !first) {
    return (
      <>
        <DataState title="暂无可播放音频" detail={title} onRetry={() => void onRefresh()} />
        {generation}
      </>
    );
  }

  const voiceName = (voice: string) =>
    [...ebookAudioVoices, ...listing.voices].find(({ id }) => id === voice)?.name ?? voice;
  const start = resume ?? { track: first, seconds: 0 };
  const heardId = isOpen ? telling.track.id : resume?.track.id;
  return (
    <>
      {title !== "" && (
        <Text accessibilityRole="header" aria-level={2} localize={false} style={kit.sectionTitle}>
          {title}
        </Text>
      )}
      {narrations.length > 1 && (
        <View style={styles.pills}>
          {narrations.map(({ id, voice }) => (
            <Pill
              key={id}
              localize={false}
              label={voiceName(voice)}
              active={id === current.id}
              onPress={() => {
                if (id === current.id) return;
                narrator.stop();
                setChosenId(id);
              }}
            />
          ))}
        </View>
      )}
      {isOpen ? (
        <EbookTrackPlayer narrator={narrator} />
      ) : (
        <PrimaryButton
          onPress={() => narrator.start({ audioId: current.id, track: start.track }, start.seconds)}
        >
          {resume ? "继续播放" : "开始播放"}
        </PrimaryButton>
      )}
      {hasUnsavedPlace && <DataState title="听书进度同步失败" onRetry={places.retry} />}
      <View style={styles.pills}>
        {tracks.map((track) => (
          <Pill
            key={track.id}
            label={fillCopy("第 {chapter} 章 · 第 {part} 段", {
              chapter: track.spineIndex + 1,
              part: track.index + 1,
            })}
            active={track.id === heardId}
            onPress={() => {
              if (!isOpen || track.id !== telling.track.id) narrator.start({ audioId: current.id, track });
            }}
          />
        ))}
      </View>
      {generation}
    </>
  );
}

const styles = StyleSheet.create({ pills: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
