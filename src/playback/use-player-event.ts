/*
 * Calls the latest listener at each player event, with no new subscription when only the listener
 * changes.
 */
import { useEffect, useEffectEvent } from "react";
import type { MediaPlayer, MediaPlayerEvent } from "@/platform/media-player-contract";

export function usePlayerEvent(player: MediaPlayer, event: MediaPlayerEvent, listener: () => void) {
  const report = useEffectEvent(listener);
  useEffect(() => player.on(event, () => report()), [player, event]);
}
