/** Samples a second. */
export const recordedRate = 16_000;
export const playedRate = 24_000;

/** Samples as whole numbers of 16 bits, little-endian. */
export function soundBytes(samples: Float32Array) {
  const view = new DataView(new ArrayBuffer(samples.length * 2));
  samples.forEach((sample, index) => {
    view.setInt16(index * 2, Math.max(-1, Math.min(1, sample)) * 0x7fff, true);
  });
  return view.buffer;
}

/** What the audio contexts of browsers and phones have in common. */
type SoundContext<Destination, Buffer> = {
  readonly currentTime: number;
  readonly destination: Destination;
  createBuffer: (channels: number, length: number, sampleRate: number) => Buffer;
  createBufferSource: () => {
    buffer: Buffer | null;
    connect: (destination: NoInfer<Destination>) => unknown;
    start: (when: number) => void;
    stop: () => void;
  };
};

type SampleBuffer = { copyToChannel: (samples: Float32Array<ArrayBuffer>, channel: number) => void };

/** In seconds: handed to the device ahead of its time, and gathered anew where the sound has run dry. */
const ahead = 2;
const reserve = 0.1;

export type SoundQueue = ReturnType<typeof createSoundQueue>;

/** Plays raw sound without a gap, in pieces of any length. */
export function createSoundQueue<Destination, Buffer extends SampleBuffer>(
  context: SoundContext<Destination, Buffer>,
) {
  let waiting: Float32Array<ArrayBuffer>[] = [];
  let scheduled: { end: number; stop: () => void }[] = [];
  let end = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** The first byte of a sample whose second has not come yet. */
  let half = new Uint8Array(0);

  function readSamples(bytes: Uint8Array) {
    const all = new Uint8Array(half.length + bytes.length);
    all.set(half);
    all.set(bytes, half.length);
    const samples = new Float32Array(all.length >> 1);
    const view = new DataView(all.buffer);
    for (let index = 0; index < samples.length; index++)
      samples[index] = view.getInt16(index * 2, true) / 0x8000;
    half = all.slice(samples.length * 2);
    return samples;
  }

  function scheduleNext(samples: Float32Array<ArrayBuffer>, start: number) {
    const buffer = context.createBuffer(1, samples.length, playedRate);
    buffer.copyToChannel(samples, 0);
    const source = context.createBufferSource();
    source.buffer = buffer;
    source.connect(context.destination);
    source.start(start);
    end = start + samples.length / playedRate;
    scheduled.push({ end, stop: () => source.stop() });
  }

  function schedule() {
    clearTimeout(timer);
    const now = context.currentTime;
    scheduled = scheduled.filter((piece) => piece.end > now);
    while (end < now + ahead) {
      const samples = waiting.shift();
      if (!samples) return;
      scheduleNext(samples, end > now ? end : now + reserve);
    }
    timer = setTimeout(schedule, (ahead / 2) * 1000);
  }

  const isPlaying = () => waiting.length > 0 || context.currentTime < end;

  return {
    isPlaying,
    play(bytes: Uint8Array) {
      const samples = readSamples(bytes);
      if (samples.length > 0) waiting.push(samples);
      schedule();
    },
    clear() {
      clearTimeout(timer);
      for (const { stop } of scheduled) stop();
      waiting = [];
      scheduled = [];
      half = new Uint8Array(0);
      end = 0;
    },
    /** Done when all has been played or dropped. */
    async drain() {
      while (isPlaying()) await new Promise((resolve) => setTimeout(resolve, 50));
    },
  };
}
