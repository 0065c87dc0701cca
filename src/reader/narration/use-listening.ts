import { useEffect, useRef, useState } from "react";
import { isAppHidden } from "@/platform/app-state";
import { useStore } from "@/platform/use-store";
import { sessionGeneration } from "@/server/session/auth-status";
import {
  currentNarration,
  type EbookAudioListing,
  type EbookTrack,
  followingTrack,
  playable,
  resumePlace,
} from "./ebook-audio-listing";
import { ListeningPlaces } from "./listening-places";
import { isBeingNarrated, saveListeningPlace } from "./queries";
import { useNarrator } from "./use-narrator";

type ListenedBook = {
  documentId: string;
  title: string;
  listing: EbookAudioListing;
  /** Reads the listing anew; gives nothing when the book has changed meanwhile. */
  onRefresh: () => Promise<EbookAudioListing | undefined>;
};

/** After so long an answer has been lost. */
const answerLimitMs = 20_000;

function createPlaces() {
  const session = sessionGeneration();
  return new ListeningPlaces({
    send: saveListeningPlace,
    isSameAccount: () => session === sessionGeneration(),
  });
}

const tracksOf = ({ audios }: EbookAudioListing, audioId: string) => {
  const narration = audios.find(({ id }) => id === audioId);
  return narration ? playable(narration) : [];
};

/** The narration that a learner listens to: its paragraphs, the one that is heard, and the place to go on from. */
export function useListening({ documentId, title, listing, onRefresh }: ListenedBook) {
  const [chosenId, setChosenId] = useState<string>();
  const [places] = useState(createPlaces);
  const hasUnsavedPlace = useStore(places, ({ failed }) => failed.size > 0);
  const askAgainAt = useRef(0);
  /** Android runs no timer behind a locked screen: there the listing is read anew as the sound goes on, not by polling. */
  async function readAhead() {
    if (!isAppHidden() || !isBeingNarrated(listing) || Date.now() < askAgainAt.current) return;
    askAgainAt.current = Date.now() + answerLimitMs;
    await onRefresh();
    askAgainAt.current = 0;
  }
  const narrator = useNarrator({
    title,
    onPlace({ audioId, track }, seconds) {
      places.save({ documentId, audioId, paragraphId: track.id, seconds });
      void readAhead();
    },
    next: ({ audioId, track }) => {
      const narration = listing.audios.find(({ id }) => id === audioId);
      const following = narration && followingTrack(narration, track.id);
      return typeof following === "object" ? { audioId, track: following } : following;
    },
    renew: async ({ audioId, track }) => {
      const fresh = await onRefresh();
      const same = fresh && tracksOf(fresh, audioId).find(({ id }) => id === track.id);
      return same && { audioId, track: same };
    },
  });
  const telling = useStore(narrator, (state) => state.telling);

  const { narrations, current } = currentNarration(listing, chosenId);
  const tracks = current ? playable(current) : [];
  const place = useStore(places, ({ latest }) => current && latest.get(current.id));
  const resume = resumePlace(tracks, place ?? current?.progress);
  const toldTracks = telling && telling.audioId === current?.id ? tracks : [];
  const heardId = toldTracks.find(({ id }) => id === telling?.track.id)?.id;
  const isStray = telling !== undefined && heardId === undefined;
  useEffect(() => {
    if (isStray) narrator.stop();
  }, [isStray, narrator]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new listing may hold what is waited for
  useEffect(() => narrator.followUp(), [narrator, listing]);

  return {
    narrator,
    narrations,
    current,
    tracks,
    resume,
    heardId,
    hasUnsavedPlace,
    retrySaving: places.retry,
    play(track: EbookTrack, seconds = 0) {
      if (current) narrator.start({ audioId: current.id, track }, seconds);
    },
    choose(audioId: string) {
      if (audioId === current?.id) return;
      narrator.stop();
      setChosenId(audioId);
    },
  };
}

export type Listening = ReturnType<typeof useListening>;
