import type { AudioDevicesInfo } from "react-native-audio-api";

type Devices = { [list in keyof AudioDevicesInfo]: Pick<AudioDevicesInfo[list][number], "category">[] };

/** The phone's own. Android has numbers for the telephone line and for a speaker for alarms, which are always there. */
const builtIn = /^(speaker|receiver|built-in .*|other \((18|24)\))$/i;

/**
 * What the two systems call earphones and hearing aids, each with the microphone that comes with them: a cable without one
 * may lead to a loudspeaker or into a car. For what came later, Android has numbers.
 */
const worn = new Map([
  ["Wired Headset", "Wired Headset"],
  ["Other (22)", "Other (22)"],
  ["Other (23)", "Built-in Mic"],
  ["Other (33)", "Built-in Mic"],
  ["Headphones", "MicrophoneWired"],
  ["USBAudio", "USBAudio"],
]);

/** From the phone's own loudspeaker. Echoes last a little longer than what causes them. */
export const nearEchoMs = 300;
/** Bluetooth and televisions play late, too. */
export const lateEchoMs = 700;

/**
 * How long the microphone goes on hearing what has been played: 0 where it doesn't hear it at all. Bluetooth doesn't tell
 * earphones from a car or a loudspeaker, so it counts as heard.
 */
export function echoAfter({ currentInputs, currentOutputs, availableInputs, availableOutputs }: Devices) {
  // Android tells only what is connected, not what is in use.
  const inputs = currentInputs.length > 0 ? currentInputs : availableInputs;
  const outputs = currentOutputs.length > 0 ? currentOutputs : availableOutputs;
  const connected = outputs.filter(({ category }) => !builtIn.test(category));
  if (connected.length === 0) return nearEchoMs;
  const isWorn = connected.every(({ category }) =>
    inputs.some((microphone) => microphone.category === worn.get(category)),
  );
  return isWorn ? 0 : lateEchoMs;
}
