import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { UIMessageChunk } from "ai";

/** Writes a reply piece by piece, as a model does. It throws as soon as the reply is to stop. */
export class ReplyWriter {
  /** All that was said so far. */
  text = "";

  constructor(
    readonly write: (chunk: UIMessageChunk) => void,
    private readonly stop: AbortSignal,
    /** Milliseconds that a word takes. */
    private readonly wordTime: number,
  ) {}

  async pause(milliseconds: number) {
    this.stop.throwIfAborted();
    // A server that was closed must not wait for replies that nobody reads.
    if (milliseconds > 0) await wait(milliseconds, undefined, { signal: this.stop, ref: false });
  }

  private async spell(kind: "text" | "reasoning", text: string, wordTime = this.wordTime) {
    const id = randomUUID();
    this.write({ type: `${kind}-start`, id });
    // Chinese has no spaces: a few characters count as a word.
    for (const delta of text.match(/\s*[!-~]+|\s*\S{1,3}|\s+$/gu) ?? []) {
      await this.pause(wordTime);
      this.write({ type: `${kind}-delta`, id, delta });
    }
    this.write({ type: `${kind}-end`, id });
  }

  think = (text: string) => this.spell("reasoning", text);

  async say(text: string, wordTime?: number) {
    this.text += text;
    await this.spell("text", text, wordTime);
  }
}
