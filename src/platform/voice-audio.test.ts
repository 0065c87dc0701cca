/*
 * Checks that a voice which only plays keeps the phone awake until it is closed, and calls for
 * silence when the sound returns to the phone's own speaker. The native modules are replaced by
 * mocks that read and write `mockPhone`, which the test changes to plug earphones in and out.
 */
import { takeSoundTurn } from "./sound-turn";
import { NativeZavVoiceAudio } from "./voice-audio";

const mockPhone = { outputs: ["Speaker"], isAwake: false };

jest.mock("expo-keep-awake", () => ({
  activateKeepAwakeAsync: async () => {
    mockPhone.isAwake = true;
  },
  deactivateKeepAwake: async () => {
    mockPhone.isAwake = false;
  },
}));

jest.mock("react-native-audio-api", () => ({
  AudioContext: class {
    resume = async () => {};
    close = async () => {};
  },
  AudioManager: {
    addSystemEventListener: () => ({ remove() {} }),
    setAudioSessionOptions() {},
    setAudioSessionActivity: async () => {},
    observeAudioInterruptions() {},
    getDevicesInfo: async () => ({
      currentInputs: [],
      availableInputs: [],
      currentOutputs: mockPhone.outputs.map((category) => ({ category })),
      availableOutputs: [],
    }),
  },
}));

test("a reply that is read aloud keeps the phone awake, and falls silent when its earphones are pulled out", async () => {
  jest.useFakeTimers();
  const silence = jest.fn();
  takeSoundTurn(silence);
  const voice = new NativeZavVoiceAudio(() => {});
  // Without a listener nothing is recorded. Only then does the route watcher get `silenceSound`,
  // and no microphone permission is asked for.
  const started = voice.start();
  await jest.advanceTimersByTimeAsync(1000);
  await started;
  expect(mockPhone.isAwake).toBe(true);
  // Plugging in is no reason for silence; only the way back from "Headphones" to "Speaker" is.
  for (const [output, silenced] of [
    ["Headphones", 0],
    ["Speaker", 1],
  ] as const) {
    mockPhone.outputs = [output];
    await jest.advanceTimersByTimeAsync(1000);
    expect(silence).toHaveBeenCalledTimes(silenced);
  }
  await voice.close();
  expect(mockPhone.isAwake).toBe(false);
  jest.useRealTimers();
});
