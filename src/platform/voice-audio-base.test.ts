/*
 * Tests the sound queue, and the rules of `DeviceVoiceAudio` for opening, closing and silencing
 * its own echo, on a made-up device. Two clocks matter: `context.currentTime`, which the test sets
 * by hand, and Jest's fake timers, which also move `Date.now()`. Tests that let sound run out have
 * to move both. `createVoice` builds a voice whose speaker opens only when the test allows it, and
 * `listen` goes on from there to frames that are either heard or zeroed.
 */
import { createSoundQueue, soundBytes } from "./raw-sound";
import { echoAfter } from "./sound-outputs";
import { DeviceVoiceAudio } from "./voice-audio-base";

type Samples = { values: number[]; copyToChannel: (samples: Float32Array) => void };

/** A device whose time the test moves. */
function createDevice() {
  const context = {
    currentTime: 0,
    destination: "loudspeaker",
    createBuffer: (): Samples => ({
      values: [],
      copyToChannel(samples) {
        this.values = [...samples];
      },
    }),
    createBufferSource: () => {
      const source = {
        buffer: null as Samples | null,
        connect: () => {},
        // A sound counts as heard from the moment it is scheduled, whatever its `when` says. That
        // lets the tests see how far ahead the queue hands sound over.
        start: (when: number) => void heard.push({ when, samples: source.buffer?.values ?? [] }),
        // Takes away the last entry, whichever source was stopped, so after a `clear` only the
        // length of `heard` means something.
        stop: () => void heard.pop(),
      };
      return source;
    },
  };
  const heard: { when: number; samples: number[] }[] = [];
  return { context, heard };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("sound plays without a gap however the line has cut it, and begins anew where it had run dry", async () => {
  const { context, heard } = createDevice();
  const queue = createSoundQueue(context);
  // Four samples make eight bytes, and the 2, being out of range, comes back as 1. The first cut
  // after three bytes splits the second sample: the pieces then hold one, one and two samples, and
  // start at samples 0, 1 and 2.
  const bytes = new Uint8Array(soundBytes(new Float32Array([0, 0.5, -1, 2])));
  for (const [from, to] of [
    [0, 3],
    [3, 4],
    [4, 8],
  ])
    queue.play(bytes.subarray(from, to));
  expect(heard.flatMap(({ samples }) => samples.map((sample) => sample.toFixed(2)))).toEqual([
    "0.00",
    "0.50",
    "-1.00",
    "1.00",
  ]);
  const [first, second, third] = heard.map(({ when }) => when * 24_000);
  expect([second, third].map((when) => Math.round((when ?? 0) - (first ?? 0)))).toEqual([1, 2]);
  context.currentTime = 5;
  queue.play(bytes);
  expect(heard.at(-1)?.when).toBeGreaterThan(5);
});

test("a long reply is handed over bit by bit, and none of it is heard after it was stopped", async () => {
  const { context, heard } = createDevice();
  const queue = createSoundQueue(context);
  // One second: 24,000 samples of two bytes. Ten of them are queued, yet fewer than four may be
  // handed over at once.
  const second = new Uint8Array(48_000);
  for (let index = 0; index < 10; index++) queue.play(second);
  expect(heard.length).toBeLessThan(4);
  context.currentTime = 2;
  jest.advanceTimersByTime(1000);
  expect(heard.length).toBeGreaterThan(3);
  // Asked for before the `clear`, so awaiting it below also proves that stopping doesn't leave a
  // waiting `drain` hanging.
  const drained = queue.drain();
  queue.clear();
  expect(heard.length).toBeLessThan(4);
  await jest.advanceTimersByTimeAsync(5000);
  await drained;
  expect(heard.length).toBeLessThan(4);
});

function createVoice(output = "Built-in Speaker") {
  const echoMs = echoAfter({
    currentInputs: [],
    currentOutputs: [],
    availableInputs: [],
    availableOutputs: [{ category: output }],
  });
  const { context } = createDevice();
  const log: string[] = [];
  const system = { allow: () => {}, record: (_samples: Float32Array) => {} };
  const voice = new DeviceVoiceAudio(
    {
      openSpeaker: async () => {
        // `start` runs up to this promise without a pause, so `system.allow` is already the real
        // one when a test calls it.
        await new Promise<void>((resolve) => (system.allow = resolve));
        return { queue: createSoundQueue(context), close: async () => void log.push("speaker closed") };
      },
      openMicrophone: async (onSamples) => {
        log.push("microphone opened");
        system.record = onSamples;
        return { echoMs: () => echoMs, close: async () => void log.push("microphone closed") };
      },
    },
    () => {},
  );
  return { voice, system, log, context };
}

test("whoever leaves before the microphone is allowed is not listened to", async () => {
  const { voice, system, log } = createVoice();
  const started = voice.start(() => {});
  // Marks the voice as closed at once, then waits for the start. Once allowed, `open` sees the
  // mark and leaves the microphone alone. The second `close` gets the same promise, so the speaker
  // is closed once.
  const closed = voice.close();
  system.allow();
  await Promise.all([started, closed, voice.close()]);
  expect(log).toEqual(["speaker closed"]);
});

/** Starts listening. Tells whether the server hears the room in a frame that comes so much later. */
async function listen(output: string) {
  const { voice, system, context } = createVoice(output);
  const frames: ArrayBuffer[] = [];
  const started = voice.start((frame) => frames.push(frame));
  system.allow();
  await started;
  // Moves both clocks, then records one sample of full strength. If the voice believes it hears
  // itself the sample is zeroed, and the frame begins with 0.
  const isHeard = async (afterMs: number) => {
    await jest.advanceTimersByTimeAsync(afterMs);
    context.currentTime += afterMs / 1000;
    system.record(new Float32Array([1]));
    return new Int16Array(frames.pop() as ArrayBuffer)[0] !== 0;
  };
  return { voice, isHeard };
}

const frameMs = 50;
const second = new Uint8Array(48_000);

test.each([
  ["from the phone's loudspeaker", "Built-in Speaker", 50],
  ["late, from a loudspeaker over Bluetooth", "Bluetooth A2DP", 300],
])("the assistant doesn't hear itself %s", async (_case, output, latencyMs) => {
  const { voice, isHeard } = await listen(output);
  expect(await isHeard(frameMs)).toBe(true);
  voice.play(second);
  let isTurnOver = false;
  void voice.drain().then(() => {
    isTurnOver = true;
  });
  const reverberationMs = 100;
  // For the phone's loudspeaker 1100 + 50 + 100 = 1250 ms, over Bluetooth 1500 ms. With steps of
  // 50 ms that makes 26 and 31 frames, which must all be silent while `drain` is still waiting.
  const speechMs = 1100 + latencyMs + reverberationMs;
  // A frame comes when it is full: its first sound is older.
  for (let time = 0; time < speechMs + frameMs; time += frameMs)
    expect([await isHeard(frameMs), isTurnOver]).toEqual([false, false]);
  expect([await isHeard(500), isTurnOver]).toEqual([true, true]);
});

test("the assistant doesn't hear itself in frames that a busy app takes late", async () => {
  const { voice, isHeard } = await listen("Built-in Speaker");
  voice.play(second);
  expect(await isHeard(frameMs)).toBe(false);
  // The one-second sound is over by now, but it was playing at the frame before, so this late
  // frame may still contain it and is silenced too.
  expect(await isHeard(1500)).toBe(false);
  // No time has passed, so the echo counted from the frame before still lasts.
  expect(await isHeard(0)).toBe(false);
  expect(await isHeard(500)).toBe(true);
});
