import type { AudioDevicesInfo } from "react-native-audio-api";

type Outputs = {
  [list in "currentOutputs" | "availableOutputs"]: Pick<AudioDevicesInfo[list][number], "category">[];
};

/**
 * By the names that both systems give them: with a plug, of a hearing aid, or for Bluetooth's newer, low-energy sound.
 * Android numbers those that came later.
 */
const headphones = /^(wired head(set|phones)|headphones|usbaudio|bluetoothle|other \((22|23|26)\))$/i;

/** Fall silent while anything else is connected. The numbers are the telephone line, and a speaker for alarms. */
const builtIn = /^(built-in .*|other \((18|24)\))$/i;

/**
 * Whether the microphone can hear what is played. Bluetooth doesn't tell earphones from a car or a loudspeaker, so it
 * counts as heard.
 */
export function isPlayedAloud({ currentOutputs, availableOutputs }: Outputs) {
  // Android tells only what is connected, not what plays.
  const outputs =
    currentOutputs.length > 0
      ? currentOutputs
      : availableOutputs.filter(({ category }) => !builtIn.test(category));
  return outputs.length === 0 || !outputs.every(({ category }) => headphones.test(category));
}
