const limit = 64_000;

/** Counts recorded sound that the server has not confirmed: more than two seconds of it, and the line is too slow. */
export class VoiceInputWindow {
  private sent = 0;
  private accepted = 0;

  /** To be called before a frame is sent. */
  send(bytes: number) {
    if (!Number.isSafeInteger(bytes) || bytes <= 0 || bytes % 2 !== 0)
      throw new Error("Invalid voice audio frame");
    if (this.sent - this.accepted + bytes > limit) throw new Error("Voice connection is too slow");
    this.sent += bytes;
  }

  /** The server tells how much it has taken in all. */
  acknowledge(total: number) {
    if (!Number.isSafeInteger(total) || total < this.accepted || total > this.sent)
      throw new Error("Invalid voice acknowledgement");
    this.accepted = total;
  }
}
