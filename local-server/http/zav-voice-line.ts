/*
 * Holds a spoken exchange over a WebSocket: sound comes in through `hear`, commands through
 * `obey`, and events and sound go out on the same socket. The words of a turn are not taken from
 * the sound but from `lines`, uncovered by how long the speaker talks. In conversation mode each
 * ended turn starts a run, whose reply is written and then spoken. Answers are chained on
 * `replying` and follow one another, while `hear` goes on working and can interrupt the current
 * one.
 */
import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { WebSocket } from "ws";
import type { z } from "zod";
import {
  type ZavVoiceCommand,
  type ZavVoiceEvent,
  zavCallVoice,
  type zavVoiceCommand,
} from "../../src/assistant/records/voice";
import type { AiContext } from "../rules/ai-work";
import { requireConversation, textOf } from "../rules/conversations";
import { writeReply } from "../zav/replies";
import { cancelRun, requireRun, startRun } from "../zav/runs";
import { chargeVoice, Ear, playingTime, type VoiceSession } from "../zav/voice";
import { speechPieces, spokenWords } from "./spoken-text";

type Auth = Extract<z.output<typeof zavVoiceCommand>, { type: "auth" }>;

/** A little less than a piece plays, so that the app never runs dry. */
const pieceTime = 180;

/** One dictation or call, from its ticket to its end. */
export class VoiceLine {
  private readonly ear = new Ear();
  private received = 0;
  private isPaused = false;
  private isClosed = false;
  private turns = 0;
  private turn = { id: "", text: "", time: 0 };
  /**
   * Set from before a reply is written until it has been spoken. Aborting it cancels the run as
   * well as the sound.
   */
  private speech?: AbortController;
  private replying = Promise.resolve();

  constructor(
    private readonly socket: WebSocket,
    private readonly context: AiContext,
    private readonly session: VoiceSession,
    private readonly auth: Auth,
    private readonly lines: string[],
  ) {
    this.send({ type: "ready", id: session.id });
  }

  private send = (event: ZavVoiceEvent) => this.socket.send(JSON.stringify(event));

  hear(frame: Buffer) {
    // Bytes count, and are acknowledged, even while the line is paused.
    this.received += frame.length;
    if (this.auth.acknowledgeInput) this.send({ type: "input-ack", bytes: this.received });
    if (this.isPaused) return;
    // A cough must not cut the assistant short.
    const heard = this.ear.hear(frame, this.speech ? 300 : 1);
    // The order matters: the frame that begins a turn already counts towards its words, and the
    // frame that ends one is counted before the turn closes.
    if (heard === "began") this.beginTurn();
    if (this.ear.isListening) this.understand(playingTime(frame));
    if (heard === "ended") this.endTurn();
    // While a reply is under way silence must not pause the line, or the speaker could no longer
    // interrupt.
    if (heard === "idle" && !this.speech) this.pause();
  }

  private beginTurn() {
    this.speech?.abort();
    // The lines start over when they run out: with two of them, the third turn gets the first
    // again.
    const text = this.lines[this.turns % this.lines.length] ?? "";
    this.turns += 1;
    this.turn = { id: `turn_${this.turns}`, text, time: 0 };
    this.send({ type: "speech-started", turnId: this.turn.id });
  }

  /** Two words a second, as far as they go. */
  private understand(milliseconds: number) {
    const { turn } = this;
    // A word takes 500 ms. When a frame moves the time from 900 to 1100, the count goes from 1 to
    // 2 and the first two words are sent; a frame that completes no word sends nothing.
    const before = Math.floor(turn.time / 500);
    turn.time += milliseconds;
    const words = Math.floor(turn.time / 500);
    if (words === before) return;
    const text = turn.text.split(" ").slice(0, words).join(" ");
    this.send({ type: "transcript", text, final: false, turnId: turn.id });
  }

  private endTurn() {
    const { id, text, time } = this.turn;
    this.ear.rest();
    try {
      const requestId = `${this.session.id} ${id}`;
      chargeVoice(this.context, { kind: "recognition", quantity: Math.round(time), requestId });
    } catch (error) {
      // Without a charge there is neither a final transcript nor an answer.
      return this.fail(error);
    }
    this.send({ type: "transcript", text, final: true, turnId: id });
    // The catch keeps the chain usable: after a failed answer the next turn is still answered.
    if (this.session.mode === "conversation")
      this.replying = this.replying.then(() => this.answer(text)).catch(this.fail);
  }

  /**
   * An arrow function, because `catch` is handed it without its object.
   */
  private fail = (error: unknown) =>
    this.send({ type: "error", message: error instanceof Error ? error.message : String(error) });

  private messageOf(id: string) {
    const { messages } = requireConversation(this.context, this.session.sessionId ?? "");
    return messages.find((message) => message.id === id);
  }

  private show(messageId: string) {
    const message = this.messageOf(messageId);
    if (!message || message.role === "system") return;
    const { id, role, parts, metadata } = message;
    this.send({ type: "message", message: { id, role, parts, ...(metadata && { metadata }) } });
  }

  private async answer(text: string) {
    const { context, session } = this;
    const { sessionId, position, initialReferences } = session;
    const question = { context: session.context, position, clientRequestId: randomUUID(), text };
    const started = startRun(context, {
      ...question,
      ...(sessionId ? { sessionId } : { initialReferences }),
    });
    session.sessionId = started.sessionId;
    // `sessionId` still holds the value from before the run, so the app is told of a conversation
    // only when this question opened it.
    if (!sessionId) this.send({ type: "session", sessionId: started.sessionId });
    const run = requireRun(context, started.runId);
    this.show(run.questionId);
    const speech = new AbortController();
    speech.signal.addEventListener("abort", () => void cancelRun(context, run.id));
    this.speech = speech;
    try {
      // The chunks are dropped, since speaking starts from the finished message.
      await writeReply(context, run, () => {});
      const reply = textOf(this.messageOf(run.replyId));
      if (run.status === "completed") await this.speak(run.id, reply, speech.signal);
    } finally {
      this.speech = undefined;
      this.ear.rest();
      this.show(run.replyId);
      // A reply interrupted while it is spoken may already be "completed" as a run, yet is
      // reported as "cancelled". Standing in `finally`, this also goes out when writing or
      // speaking throws, before `fail` reports the error.
      const ended = run.status === "completed" || run.status === "cancelled" ? run.status : "failed";
      this.send({ type: "turn-end", runId: run.id, status: speech.signal.aborted ? "cancelled" : ended });
    }
  }

  private async speak(runId: string, reply: string, stop: AbortSignal) {
    // A long list is tiring to listen to.
    const words = spokenWords(reply).split("\n").filter(Boolean).slice(0, 3).join("\n");
    chargeVoice(this.context, { kind: "synthesis", quantity: words.length, requestId: runId });
    this.send({ type: "audio-start", runId });
    for await (const piece of speechPieces(zavCallVoice.options, this.auth.callVoice, words)) {
      // An interruption takes effect between pieces, and "audio-end" still follows it.
      if (stop.aborted || this.isClosed) break;
      this.socket.send(piece);
      await wait(pieceTime);
    }
    this.send({ type: "audio-end", runId });
  }

  private pause() {
    this.isPaused = true;
    this.send({ type: "paused" });
  }

  obey({ type }: ZavVoiceCommand) {
    if (type === "pause") this.pause();
    if (type === "interrupt") this.speech?.abort();
    if (type === "resume") {
      this.isPaused = false;
      this.ear.rest();
      this.send({ type: "ready", id: this.session.id });
    }
    if (type === "finish") void this.finish();
  }

  /** What is still being said counts. */
  async finish() {
    // Pausing first keeps new frames from beginning another turn during the wait. The open turn
    // must end before `replying` is awaited, because ending it may add an answer to that chain.
    this.isPaused = true;
    if (this.ear.isListening) this.endTurn();
    await this.replying;
    this.send({ type: "ended" });
    this.socket.close();
  }

  /** A reply that is being written is kept, though nobody hears it. */
  close() {
    // `speak` reads this flag and stops sending sound. The controller is left alone, as aborting
    // it would cancel the run.
    this.isClosed = true;
  }
}
