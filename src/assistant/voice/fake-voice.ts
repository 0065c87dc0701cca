// Not run by the app: for tests, a conversation that speaks with nobody.

import type { VoiceAudio } from "@/platform/voice-audio-contract";
import type { ZavVoiceEvent } from "../records/voice";
import type { VoiceInputs, VoiceServices } from "./voice-services";
import { createZavSpeech } from "./zav-speech";

/** The test is its microphone, its loudspeaker and its server. */
export function createFakeVoice(change: Partial<VoiceInputs> = {}) {
  // The audio, the socket and the services write to this one list, so a test can check the order
  // of events across all of them.
  const log: string[] = [];
  const note = (entry: string) => void log.push(entry);
  // Returns a function: the entry is written when that function is called, not when it is made.
  const noting = (entry: string) => async () => note(entry);
  // FakeAudio puts its callbacks into hear and fail, for the test to call. The test may replace
  // open and drain to delay or break those steps.
  const device = {
    hear: (_frame: ArrayBuffer) => {},
    fail: (_error: Error) => {},
    /** Asked before the device opens. */
    open: async () => {},
    drain: async () => {},
  };
  class FakeAudio implements VoiceAudio {
    constructor(onError: (error: Error) => void) {
      device.fail = onError;
    }
    async start(onFrame?: (frame: ArrayBuffer) => void) {
      // Awaited before the log entry, so a test that holds or rejects open() sees no "microphone
      // on".
      await device.open();
      note(onFrame ? "microphone on" : "loudspeaker on");
      if (onFrame) device.hear = onFrame;
    }
    private isPlaying = false;
    play = (bytes: Uint8Array) => {
      this.isPlaying = true;
      note(`play ${bytes.join(" ")}`);
    };
    /**
     * "silence" is logged only if something was played since the last stop; a second stop in a row
     * leaves no entry.
     */
    stopPlayback = () => {
      if (this.isPlaying) note("silence");
      this.isPlaying = false;
    };
    stopCapture = noting("microphone off");
    /**
     * Looks up device.drain at each call, so a replacement made after the audio was created still
     * takes effect.
     */
    drain = () => device.drain();
    close = noting("audio closed");
  }

  // readyState equals OPEN from the start, so the line counts as open at once. The code under test
  // sets onmessage on it, which receive() then calls.
  const socket = {
    readyState: 1,
    OPEN: 1,
    bufferedAmount: 0,
    // Text is logged by its type and binary data by its size: a frame of 640 bytes becomes "send
    // 640".
    send: (data: string | ArrayBuffer) =>
      note(typeof data === "string" ? `say ${JSON.parse(data).type}` : `send ${data.byteLength}`),
    close: () => note("line closed"),
  } as unknown as WebSocket;
  const services: VoiceServices = {
    isHidden: () => false,
    loadAudio: async () => FakeAudio,
    createSession: async () => ({ id: "lease", ticket: "ticket" }),
    closeSession: noting("session closed"),
    openSocket: () => {
      note("line opened");
      return socket;
    },
    // Each call gives a fresh stream of two bytes, since a stream that has been read cannot be
    // read again.
    readAloud: async () => new Response(new Uint8Array([1, 2])).body as ReadableStream<Uint8Array>,
    refreshCredits: noting("credits"),
  };
  // The changes are spread last and replace whole fields: a test that passes capabilities must
  // pass all of them.
  const inputs: VoiceInputs = {
    userId: "ada",
    enabled: true,
    report: (error) => note(`report ${error instanceof Error ? error.message : error}`),
    withdraw: (error) => note(`withdraw ${error instanceof Error ? error.message : error}`),
    appendDraft: (text) => note(`append ${text}`),
    capabilities: {
      dictation: true,
      conversation: true,
      readAloud: true,
      inputAcknowledgements: true,
      rates: { recognitionMinute: 1, synthesisThousandCharacters: 1 },
    },
    preferences: { data: { speech: "longanyang", call: "longanqian" }, error: null },
    ...change,
  };
  const speech = createZavSpeech(services, inputs);
  return {
    speech,
    services,
    device,
    inputs,
    log,
    /** What has happened since the last look. */
    news: async () => {
      await settle();
      // Empties the list in place, so the log handed out below stays the same array.
      return log.splice(0);
    },
    /** What the server says. */
    receive: async (...events: (ZavVoiceEvent | ArrayBuffer)[]) => {
      for (const event of events) {
        // Like a real socket, it delivers sound as binary data and events as JSON text.
        const data = event instanceof ArrayBuffer ? event : JSON.stringify(event);
        socket.onmessage?.({ data } as MessageEvent);
      }
      await settle();
    },
    capture: () => speech.getState().capture,
  };
}

/** Lets everything that waits for nothing happen. */
export const settle = () => new Promise((resolve) => setImmediate(resolve));
