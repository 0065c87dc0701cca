import { isPlayedAloud } from "./sound-outputs";

const named = (names: string[]) => names.map((category) => ({ category }));
const phone = ["Built-in Earpiece", "Built-in Speaker", "Other (18)"];

test.each([
  ["nothing connected", phone, true],
  ["earphones with a plug", [...phone, "Wired Headset"], false],
  ["earphones for USB-C", [...phone, "Other (22)"], false],
  ["a hearing aid", [...phone, "Other (23)"], false],
  ["earphones or a car, over Bluetooth", [...phone, "Bluetooth SCO", "Bluetooth A2DP"], true],
  ["earphones with a plug, in a car", [...phone, "Wired Headphones", "Bluetooth A2DP"], true],
  ["a television", [...phone, "Other (9)"], true],
])("on Android, with %s", (_case, connected, isAloud) => {
  expect(isPlayedAloud({ currentOutputs: [], availableOutputs: named(connected) })).toBe(isAloud);
});

test.each([
  ["Speaker", true],
  ["Headphones", false],
  ["USBAudio", false],
  ["BluetoothHFP", true],
  ["CarAudio", true],
])("on an iPhone that plays through %s", (output, isAloud) => {
  const outputs = named([output]);
  expect(isPlayedAloud({ currentOutputs: outputs, availableOutputs: outputs })).toBe(isAloud);
});
