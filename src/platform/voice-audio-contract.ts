/**
 * The microphone, and a queue of raw sound to play: 16 bits a sample, little-endian, on one channel. `voice-audio.ts`
 * and its twin for the browser make one, and tell of errors that belong to no call.
 */
export type VoiceAudio = {
  /** With a listener it records, 16,000 samples a second; without one it only prepares to play. */
  start: (onFrame?: (frame: ArrayBuffer) => void) => Promise<void>;
  /** Appends sound with 24,000 samples a second. */
  play: (bytes: Uint8Array) => void;
  /** Drops what has not been played. */
  stopPlayback: () => void;
  stopCapture: () => Promise<void>;
  /** Done when all has been played, and the learner can be heard again. */
  drain: () => Promise<void>;
  close: () => Promise<void>;
};

export type CreateVoiceAudio = new (onError: (error: Error) => void) => VoiceAudio;
