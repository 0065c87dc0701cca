import { useEffect, useRef } from "react";
import type { MediaPlayer } from "@/platform/media-player-contract";
import { usePlayerEvent } from "./use-player-event";

/** How playback stood when the learner began to choose words. */
export type SubtitleSelectionSession = {
  episodeId: string;
  wasPlaying: boolean;
  /** Cleared by whatever the learner does to playback meanwhile. */
  canResume: boolean;
  /** Seconds. */
  time: number;
  followWasPaused: boolean;
  manualScroll: boolean;
};

type SelectionPlayback = {
  episodeId: string | null;
  focused: boolean;
  currentPlayback: boolean;
  player: MediaPlayer;
  followPaused: boolean;
  pauseFollow: () => void;
  returnToPlayback: () => void;
  freezeCue: (cueId: string) => void;
};

/** Holds playback still while the learner chooses words, and lets it go on as it was. */
export function useSubtitleSelectionPlayback({
  episodeId,
  focused,
  currentPlayback,
  player,
  followPaused,
  pauseFollow,
  returnToPlayback,
  freezeCue,
}: SelectionPlayback) {
  const sessionRef = useRef<SubtitleSelectionSession>(undefined);

  useEffect(() => {
    if (!focused || sessionRef.current?.episodeId !== episodeId) sessionRef.current = undefined;
  }, [focused, episodeId]);

  const keepFromResuming = () => {
    if (sessionRef.current) sessionRef.current.canResume = false;
  };
  // Playback that moves on during a selection is the learner's doing, so the selection's end must not restart it.
  usePlayerEvent(player, "playingChange", () => {
    if (player.playing) keepFromResuming();
  });
  usePlayerEvent(player, "timeUpdate", () => {
    const session = sessionRef.current;
    if (session && Math.abs(player.currentTime - session.time) > 0.5) keepFromResuming();
  });

  return {
    sessionRef,
    keepFromResuming,
    start(cue: { id: string }) {
      if (!episodeId) return;
      if (sessionRef.current?.episodeId !== episodeId) {
        const session: SubtitleSelectionSession = {
          episodeId,
          wasPlaying: currentPlayback && player.playing,
          canResume: true,
          time: player.currentTime,
          followWasPaused: followPaused,
          manualScroll: false,
        };
        // Before the session stands: this is no scrolling of the learner's.
        pauseFollow();
        sessionRef.current = session;
        player.pause();
      }
      freezeCue(cue.id);
    },
    finish() {
      const session = sessionRef.current;
      sessionRef.current = undefined;
      if (session?.episodeId !== episodeId || !focused) return;
      if (!session.followWasPaused && !session.manualScroll) returnToPlayback();
      if (session.wasPlaying && session.canResume && currentPlayback) player.play();
    },
  };
}
