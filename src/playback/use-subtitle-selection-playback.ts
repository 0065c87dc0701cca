import { useEffect, useRef } from "react";
import type { MediaPlayer } from "@/platform/media-player-contract";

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
  player: Pick<MediaPlayer, "playing" | "currentTime" | "play" | "pause">;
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

  return {
    sessionRef,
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
