import type { AudioDevicesInfo } from "react-native-audio-api";

type Outputs = {
  [list in "currentOutputs" | "availableOutputs"]: Pick<AudioDevicesInfo[list][number], "category">[];
};

/**
 * What the two systems call them: those with a plug, hearing aids, and those of Bluetooth's newer, low-energy sound.
 * For what came later, Android has numbers.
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
