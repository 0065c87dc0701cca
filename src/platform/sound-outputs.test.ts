import { echoAfter } from "./sound-outputs";

const named = (names: string[]) => names.map((category) => ({ category }));
const phone = ["Built-in Earpiece", "Built-in Speaker", "Other (18)"];

const echoOnAndroid = (outputs: string[], inputs: string[] = []) =>
  echoAfter({
    currentInputs: [],
    currentOutputs: [],
    availableInputs: named(["Built-in Mic", ...inputs]),
    availableOutputs: named([...phone, ...outputs]),
  });

test("Android's microphone hears whatever isn't surely worn", () => {
  const others = Array.from({ length: 50 }, (_, type) => `Other (${type})`);
  const outputs = ["Wired Headphones", "Wired Headset", "Bluetooth SCO", "Bluetooth A2DP", ...others];
  const unheard = (inputs: string[]) => outputs.filter((output) => echoOnAndroid([output], inputs) === 0);
  const hearingAids = ["Other (23)", "Other (33)"];
  expect(unheard([])).toEqual(hearingAids);
  expect(unheard(outputs)).toEqual(["Wired Headset", "Other (22)", ...hearingAids]);
  expect(echoOnAndroid(["Wired Headset", "Bluetooth A2DP"], ["Wired Headset"])).toBeGreaterThan(0);
  expect(echoOnAndroid([])).toBeGreaterThan(0);
});

test.each([
  ["Speaker", "MicrophoneBuiltIn", true],
  ["Headphones", "MicrophoneWired", false],
  // A cable into a car, or to a loudspeaker.
  ["Headphones", "MicrophoneBuiltIn", true],
  ["USBAudio", "USBAudio", false],
  ["BluetoothHFP", "BluetoothHFP", true],
  ["CarAudio", "CarAudio", true],
])("on an iPhone that plays through %s and listens through %s", (output, input, isHeard) => {
  const [outputs, inputs] = [named([output]), named([input])];
  const echoMs = echoAfter({
    currentInputs: inputs,
    currentOutputs: outputs,
    availableInputs: named(["MicrophoneBuiltIn", input]),
    availableOutputs: outputs,
  });
  expect(echoMs > 0).toBe(isHeard);
});
