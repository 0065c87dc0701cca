/*
 * Gives `DeviceVoiceAudio` the speaker and microphone of a browser. The recorder's source text is
 * loaded as an audio worklet, which gathers samples into frames and posts them to the page, where
 * `onSamples` takes them. Playing and recording have a context each, because their sample rates
 * are set separately.
 */
import { createSoundQueue, playedRate, recordedRate } from "./raw-sound";
import { DeviceVoiceAudio, microphoneRefused, type VoiceDevices } from "./voice-audio-base";

/** Runs beside the page, and gives what the microphone hears every twentieth of a second. */
const recorder = `registerProcessor("recorder", class extends AudioWorkletProcessor {
  samples = new Float32Array(${recordedRate / 20});
  length = 0;
  process([[channel]]) {
    for (const sample of channel ?? []) {
      this.samples[this.length++] = sample;
      if (this.length < this.samples.length) continue;
      this.port.postMessage(this.samples);
      this.length = 0;
    }
    return true;
  }
});`;

const askForMicrophone = () =>
  navigator.mediaDevices
    .getUserMedia({ audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true } })
    .catch((error: unknown) => {
      // Only a refusal becomes the hint about the settings; other failures, such as a missing
      // microphone, go on unchanged.
      if (error instanceof DOMException && error.name === "NotAllowedError")
        throw new Error(microphoneRefused);
      throw error;
    });

const devices: VoiceDevices = {
  async openSpeaker() {
    const context = new AudioContext({ sampleRate: playedRate });
    return { queue: createSoundQueue(context), close: () => context.close() };
  },
  async openMicrophone(onSamples, onError) {
    const stream = await askForMicrophone();
    const context = new AudioContext({ sampleRate: recordedRate });
    // The stream is live before the worklet is loaded, so a failure after this point must also
    // stop its tracks, or the browser would go on recording.
    const close = async () => {
      for (const track of stream.getTracks()) track.stop();
      await context.close();
    };
    try {
      const address = URL.createObjectURL(new Blob([recorder], { type: "text/javascript" }));
      await context.audioWorklet.addModule(address).finally(() => URL.revokeObjectURL(address));
      const worklet = new AudioWorkletNode(context, "recorder", { numberOfOutputs: 0 });
      // Posting copies the samples, so the worklet can refill its array while the page zeroes or
      // encodes this one.
      worklet.port.onmessage = ({ data }: MessageEvent<Float32Array>) => onSamples(data);
      context.createMediaStreamSource(stream).connect(worklet);
      for (const track of stream.getTracks())
        track.onended = () => onError(new Error("The microphone was disconnected"));
      // The browser takes the echo out.
      return { echoMs: () => 0, close };
    } catch (error) {
      await close();
      throw error;
    }
  },
};

export class NativeZavVoiceAudio extends DeviceVoiceAudio {
  constructor(onError: (error: Error) => void) {
    super(devices, onError);
  }
}
