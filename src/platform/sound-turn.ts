import type { MediaPlayer } from "./media-player-contract";

/** Falls silent; what was heard keeps its place and can be taken up again. */
type Silence = () => void;

let current: Silence | undefined;

/** One sound at a time in the whole app: each that begins silences the one before. */
export function takeSoundTurn(silence: Silence) {
  const before = current;
  current = silence;
  if (before !== silence) before?.();
}

export function endSoundTurn(silence: Silence) {
  if (current === silence) current = undefined;
}

/** For earphones that are pulled out: what was heard in private must not go on aloud. */
export const silenceSound = () => current?.();

export const isSoundTurnTaken = () => current !== undefined;

/** For a player, whether a screen starts it or the system's own buttons do. */
export const takeTurnsWith = (player: Pick<MediaPlayer, "on" | "playing" | "pause">) =>
  player.on("playingChange", () => (player.playing ? takeSoundTurn : endSoundTurn)(player.pause));
