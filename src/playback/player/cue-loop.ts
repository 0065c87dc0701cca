import type { SubtitleCue } from "@/model/subtitles";
import type { MediaPlayer } from "@/platform/media-player-contract";

export type LoopRange = { startMs: number; endMs: number };

/** Nothing for a cue without length, where the player would stand still. */
export function loopRange(cue: SubtitleCue | undefined): LoopRange | null {
  if (!cue || cue.startMs === null || cue.endMs === null || cue.endMs <= cue.startMs) return null;
  return { startMs: cue.startMs, endMs: cue.endMs };
}

/** To be called as time passes. */
export function keepLoop(player: MediaPlayer, loop: LoopRange | null) {
  if (loop && player.playing && player.currentTime * 1000 >= loop.endMs) {
    player.currentTime = loop.startMs / 1000;
  }
}

/** Last lines often run to the end of the media, and there the player stops before it reports a time to turn back at. */
export function repeatLastLine(player: MediaPlayer, loop: LoopRange | null) {
  const isOver = player.duration > 0 && player.currentTime >= player.duration - 0.1;
  if (!loop || !isOver) return;
  player.currentTime = loop.startMs / 1000;
  player.play();
}
