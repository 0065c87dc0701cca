import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { UIMessageChunk } from "ai";

/** Writes a reply piece by piece, as a model does. It throws as soon as the reply is to stop. */
export class ReplyWriter {
  /** All that was said so far. */
  text = "";
  /** The word that an exercise in the reply asks for. */
  expects?: string;
  /** What the last call says when it is stored: no stream tells what the learner has answered. */
  storedCall?: { state: string; approval: { id: string; approved: boolean } };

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

  /** Shows a call from its input to its output, or to what went wrong. */
  async call<Output>(toolName: string, input: unknown, run: () => Promise<Output>): Promise<Output> {
    const toolCallId = `call_${randomUUID()}`;
    this.write({ type: "tool-input-start", toolCallId, toolName });
    await this.pause(this.wordTime * 5);
    this.write({ type: "tool-input-available", toolCallId, toolName, input });
    await this.pause(this.wordTime * 10);
    const output = await run().catch((error: unknown) => {
      const errorText = error instanceof Error ? error.message : String(error);
      this.write({ type: "tool-output-error", toolCallId, errorText });
      throw error;
    });
    this.write({ type: "tool-output-available", toolCallId, output });
    return output;
  }
}
