import { type ZavVoiceCommand, type ZavVoiceEvent, zavVoiceEvent } from "../records/voice";
import { VoiceInputWindow } from "./voice-input-window";

type LineListeners = {
  onEvent: (event: ZavVoiceEvent) => void;
  onSound: (bytes: Uint8Array) => void;
  /** Nothing follows. */
  onFailure: (error: unknown) => void;
};

const mostBuffered = 64_000;

/** The socket of one dictation or call. */
export class VoiceLine {
  private readonly input = new VoiceInputWindow();

  constructor(
    private readonly socket: WebSocket,
    first: ZavVoiceCommand,
    { onEvent, onSound, onFailure }: LineListeners,
  ) {
    socket.binaryType = "arraybuffer";
    socket.onopen = () => this.say(first);
    socket.onerror = () => onFailure(new Error("Voice connection failed"));
    socket.onclose = () => onFailure(new Error("Voice connection closed unexpectedly"));
    socket.onmessage = ({ data }: { data: unknown }) => {
      try {
        if (data instanceof ArrayBuffer) return onSound(new Uint8Array(data));
        if (typeof data !== "string") throw new Error("Invalid voice response");
        const event = zavVoiceEvent.parse(JSON.parse(data));
        if (event.type === "input-ack") this.input.acknowledge(event.bytes);
        else onEvent(event);
      } catch (error) {
        onFailure(error);
      }
    };
  }

  get isOpen() {
    return this.socket.readyState === this.socket.OPEN;
  }

  say(command: ZavVoiceCommand) {
    this.socket.send(JSON.stringify(command));
  }

  /** Sends recorded sound, or throws: nothing is kept for a line that can't follow. */
  sendSound(frame: ArrayBuffer) {
    // Phones don't say how much they still hold; there the server's confirmations are the only bound.
    if ((this.socket.bufferedAmount ?? 0) > mostBuffered) throw new Error("Voice connection is too slow");
    this.input.send(frame.byteLength);
    this.socket.send(frame);
  }

  close() {
    const { socket } = this;
    socket.onopen = socket.onmessage = socket.onerror = socket.onclose = null;
    socket.close();
  }
}
