/*
 * Reads one reply at a time through the voice slot shared with other activities. A reading takes
 * the slot, opens the audio, then plays either the kept recording or the stream from the server,
 * and stops once the sound has drained. Another activity can take the slot during any wait, so the
 * code asks isCurrent again before it goes on.
 */
import { VoiceActivity, type VoiceSlot } from "./voice-slot";

const mostKept = 16_000_000;

type Recording = { id: string; voice: string; pieces: Uint8Array[] };

/** A reply that is being read aloud. */
class Reading extends VoiceActivity {
  private readonly request = new AbortController();
  readonly signal = this.request.signal;

  /**
   * Giving up the slot also aborts the request, so a reply nobody hears stops loading.
   */
  override release() {
    this.request.abort();
    return super.release();
  }
}

/** Reads replies aloud, and keeps the last one: to hear it again costs nothing. */
export class ReplyReader {
  private recording: Recording | undefined;

  constructor(private readonly slot: VoiceSlot) {}

  /**
   * The field and the published id and voice change together, so what is shown as recorded matches
   * what can be replayed.
   */
  private keep(recording: Recording | undefined) {
    this.recording = recording;
    this.slot.shown.change({ recorded: recording && { id: recording.id, voice: recording.voice } });
  }

  forget() {
    if (this.recording) this.keep(undefined);
  }

  async read(id: string, voice: string) {
    const { slot } = this;
    const reading = new Reading();
    const released = slot.take(reading, { readId: id });
    await slot.attempt(reading, async () => {
      await released;
      if (!(await slot.openAudio(reading))) return;
      const { recording } = this;
      if (recording?.id === id && recording.voice === voice)
        for (const piece of recording.pieces) reading.audio?.play(piece);
      else await this.fetch(reading, id, voice);
      await reading.audio?.drain();
      // Without this check, a reading that lost the slot while draining would stop its successor.
      if (slot.isCurrent(reading)) await slot.stop();
    });
  }

  /** Plays what arrives while it arrives. */
  private async fetch(reading: Reading, id: string, voice: string) {
    const { slot } = this;
    this.forget();
    const sound = (await slot.services.readAloud(id, voice, reading.signal)).getReader();
    const pieces: Uint8Array[] = [];
    let length = 0;
    try {
      while (slot.isCurrent(reading)) {
        const { done, value } = await sound.read();
        if (!slot.isCurrent(reading)) break;
        if (done) {
          await reading.audio?.drain();
          if (slot.isCurrent(reading) && length <= mostKept) this.keep({ id, voice, pieces });
          return;
        }
        // The length keeps growing after the pieces are dropped, so a long reply is never kept in
        // part. At 15,999,000 bytes, a piece of 2,000 goes past the limit and empties the list,
        // while playback continues.
        length += value.length;
        if (length <= mostKept) pieces.push(value);
        else pieces.length = 0;
        reading.audio?.play(value);
      }
      // Reached when the slot was lost, not when the stream ended.
      await sound.cancel();
    } finally {
      sound.releaseLock();
    }
  }
}
