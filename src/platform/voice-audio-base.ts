import { type SoundQueue, soundBytes } from "./raw-sound";
import type { VoiceAudio } from "./voice-audio-contract";

export const microphoneRefused = "在系统设置中允许使用麦克风后重试。";

type Speaker = { queue: SoundQueue; close: () => Promise<void> };

type Microphone = {
  /** How long it goes on hearing what has been played: 0 if it doesn't hear it at all. */
  echoMs: () => number;
  close: () => Promise<void>;
};

export type VoiceDevices = {
  /** Readies the device for playing, or for both directions. */
  openSpeaker: (records: boolean, onError: (error: Error) => void) => Promise<Speaker>;
  openMicrophone: (
    onSamples: (samples: Float32Array) => void,
    onError: (error: Error) => void,
  ) => Promise<Microphone>;
};

/** What is the same on every device. */
export class DeviceVoiceAudio implements VoiceAudio {
  private starting: Promise<void> | undefined;
  private speaker: Speaker | undefined;
  private microphone: Microphone | undefined;
  private playedAt = 0;
  private wasPlaying = false;
  private isClosed = false;
  private closing: Promise<void> | undefined;

  constructor(
    private readonly devices: VoiceDevices,
    private readonly onError: (error: Error) => void,
  ) {}

  start(onFrame?: (frame: ArrayBuffer) => void) {
    this.starting = this.open(onFrame);
    return this.starting;
  }

  private async open(onFrame: ((frame: ArrayBuffer) => void) | undefined) {
    const { devices, onError } = this;
    this.speaker = await devices.openSpeaker(onFrame !== undefined, onError);
    // The learner may have left while the system asked for permission.
    if (!onFrame || this.isClosed) return;
    this.microphone = await devices.openMicrophone((samples) => {
      // An assistant that heard itself would take it for the learner, and fall silent.
      if (this.hearsItself()) samples.fill(0);
      onFrame(soundBytes(samples));
    }, onError);
  }

  private hearsItself() {
    const isPlaying = this.speaker?.queue.isPlaying() ?? false;
    // Frames wait while the app is busy: this one may still hold what has played since the one before.
    if (isPlaying || this.wasPlaying) this.playedAt = Date.now();
    this.wasPlaying = isPlaying;
    return Date.now() < this.playedAt + (this.microphone?.echoMs() ?? 0);
  }

  play(bytes: Uint8Array) {
    this.speaker?.queue.play(bytes);
  }

  stopPlayback() {
    this.speaker?.queue.clear();
  }

  async stopCapture() {
    const { microphone } = this;
    this.microphone = undefined;
    await microphone?.close();
  }

  async drain() {
    await this.speaker?.queue.drain();
    await new Promise((resolve) => setTimeout(resolve, this.microphone?.echoMs() ?? 0));
  }

  close() {
    this.closing ??= this.release();
    return this.closing;
  }

  private async release() {
    this.isClosed = true;
    this.stopPlayback();
    // What is only being opened can't be closed yet. Its failure is told where it was opened.
    await this.starting?.catch(() => {});
    try {
      await this.stopCapture();
    } finally {
      await this.speaker?.close();
    }
  }
}
