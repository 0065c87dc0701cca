import * as playback from "@/playback/playback-provider";

type UsePlayback = () => { player: { pause: () => void } };

const silence: UsePlayback = () => ({ player: { pause: () => {} } });
const { usePlayback = silence } = playback as typeof playback & { usePlayback?: UsePlayback };

/** What learners listen to makes room for the word they want to hear. */
export function usePauseMainPlayer() {
  const { player } = usePlayback();
  return () => player.pause();
}
