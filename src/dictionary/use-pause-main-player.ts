import { usePlayback } from "@/playback/player/playback-provider";

/** What learners listen to makes room for the word they want to hear. */
export function usePauseMainPlayer() {
  const { player } = usePlayback();
  return () => player.pause();
}
