import { createVideoPlayer } from "expo-video";
import { endSoundTurn, takeSoundTurn } from "./sound-turn";

export type ShortClipEvents = { onEnd: () => void; onError: () => void };

/**
 * Plays a sound of a few seconds; returns what ends it. Nothing is reported after that. Another sound that begins is
 * its end, too.
 */
export function playShortClip(url: string, { onEnd, onError }: ShortClipEvents) {
  // Unlike an audio player, a video player carries these settings itself: the main player's stay as they are.
  const player = createVideoPlayer(url);
  player.staysActiveInBackground = false;
  player.showNowPlayingNotification = false;
  player.audioMixingMode = "doNotMix";
  const subscriptions = [
    player.addListener("playToEnd", onEnd),
    player.addListener("statusChange", ({ status }) => {
      if (status === "error") onError();
    }),
  ];
  takeSoundTurn(onEnd);
  player.play();
  return () => {
    endSoundTurn(onEnd);
    for (const subscription of subscriptions) subscription.remove();
    player.release();
  };
}
