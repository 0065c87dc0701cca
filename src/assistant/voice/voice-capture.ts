import { isNetworkFailure } from "@/server/transport/network-failure";
import {
  type ZavVoiceEvent,
  type ZavVoiceMode,
  type ZavVoicePreferences,
  zavVoiceLimits,
} from "../records/voice";
import { DictatedText } from "./dictated-text";
import { VoiceLine } from "./voice-line";
import { VoiceActivity, type VoiceCaptureState, type VoiceSlot } from "./voice-slot";

const serverWaitMs = 20_000;
/** How often, and how long, a reply is looked for without a network. */
const lookAgainMs = 5_000;
const lookLongestMs = 60_000;

type Timer = ReturnType<typeof setTimeout>;

/** A dictation or a call, from the press that begins it to its end. */
export class VoiceCapture extends VoiceActivity {
  private readonly dictated = new DictatedText();
  private line: VoiceLine | undefined;
  /** The server's own record of this, to be closed there. */
  private leaseId: string | undefined;
  private serverWait: Timer | undefined;
  private lifetime: Timer | undefined;
  /** The server takes sound. */
  private isReady = false;
  private isFinishing = false;
  /** The microphone is being opened; the system may be asking the learner about it. */
  private isOpening = false;
  private turnId: string | undefined;
  /** Grows with whatever makes the end of an earlier turn old news. */
  private turnVersion = 0;
  /** Whose spoken reply is being played. */
  private audioRun: string | undefined;
  /** A question of the call has no reply yet, as far as is known here. */
  private awaitsReply = false;
  /** What a call brings into the conversation, in the order of its arrival. */
  private arrivals = Promise.resolve();

  constructor(
    private readonly mode: ZavVoiceMode,
    private readonly slot: VoiceSlot,
    private readonly voices: ZavVoicePreferences,
  ) {
    super();
  }

  private get isCurrent() {
    return this.slot.isCurrent(this);
  }

  private readonly fail = (error: unknown) => this.slot.fail(this, error);

  private show(change: Partial<VoiceCaptureState>) {
    const { capture } = this.slot.shown.getState();
    if (capture && this.isCurrent) this.slot.shown.change({ capture: { ...capture, ...change } });
  }

  async start(released: Promise<void>) {
    const { services, inputs, report } = this.slot;
    await released;
    if (!(await this.listen())) return;
    this.waitForServer();
    this.lifetime = setTimeout(
      () => this.fail(new Error("Voice session time limit reached")),
      zavVoiceLimits.connectionMs,
    );
    const context = this.mode === "conversation" ? inputs.chat?.voiceContext() : {};
    if (!context) throw new Error("Voice conversation context is unavailable");
    const { id, ticket } = await services.createSession({ mode: this.mode, ...context });
    if (!this.isCurrent) return void services.closeSession(id).catch(report);
    this.leaseId = id;
    const { speech: voice, call: callVoice } = this.voices;
    this.line = new VoiceLine(
      services.openSocket(),
      { type: "auth", acknowledgeInput: true, ticket, voice, callVoice },
      { onEvent: (event) => this.follow(event), onSound: (bytes) => this.hear(bytes), onFailure: this.fail },
    );
  }

  private async listen() {
    this.isOpening = true;
    try {
      if (!(await this.slot.openAudio(this, (frame) => this.send(frame)))) return false;
    } finally {
      this.isOpening = false;
    }
    if (!this.slot.services.isHidden()) return true;
    await this.leaveApp();
    return false;
  }

  private send(frame: ArrayBuffer) {
    if (!this.isCurrent || !this.isReady || !this.line?.isOpen) return;
    try {
      this.line.sendSound(frame);
    } catch (error) {
      this.fail(error);
    }
  }

  private waitForServer() {
    clearTimeout(this.serverWait);
    this.serverWait = setTimeout(() => this.fail(new Error("Voice connection timed out")), serverWaitMs);
  }

  override release() {
    clearTimeout(this.serverWait);
    clearTimeout(this.lifetime);
    this.line?.close();
    const { leaseId } = this;
    const releases = super.release();
    if (leaseId) releases.push(this.slot.services.closeSession(leaseId));
    if (this.awaitsReply) void this.readReply(releases);
    return releases;
  }

  /** If a call ends in the middle of an answer, the conversation still gets it, as soon as there is a network. */
  private async readReply(releases: Promise<unknown>[]) {
    const { slot } = this;
    const ends = await Promise.allSettled(releases);
    for (let waited = 0; ; waited += lookAgainMs) {
      try {
        await slot.inputs.chat?.refresh();
        break;
      } catch (error) {
        // Later it comes with the next question.
        if (!isNetworkFailure(error) || waited === lookLongestMs) return;
      }
      await new Promise((resolve) => setTimeout(resolve, lookAgainMs));
      // A reply that shows up would end a dictation.
      if (slot.shown.getState().capture) return;
    }
    for (const end of ends)
      if (end.status === "rejected" && isNetworkFailure(end.reason)) slot.inputs.withdraw(end.reason);
  }

  /** Records no more, and waits for the last words. */
  async finish() {
    if (this.mode !== "dictation" || this.isFinishing || this.isOpening || !this.line?.isOpen) return;
    this.isFinishing = true;
    this.show({ phase: "finishing" });
    await this.audio?.stopCapture();
    if (!this.isCurrent) return;
    this.isReady = false;
    this.line.say({ type: "finish" });
    this.waitForServer();
  }

  async resume() {
    if (this.slot.shown.getState().capture?.phase !== "paused") return;
    this.show({ phase: "connecting" });
    if (!(await this.listen())) return;
    this.line?.say({ type: "resume" });
    this.waitForServer();
  }

  /** The learner has left the app, where nobody must be heard unawares. What was dictated is kept. */
  async leaveApp() {
    // The system's question about the microphone hides the app on some phones. Whether it stayed so is seen afterwards.
    if (this.isOpening) return;
    if (this.mode === "dictation" && this.line?.isOpen) await this.finish();
    else await this.slot.stop();
  }

  /** Cuts the spoken reply short. */
  async interrupt() {
    if (this.mode !== "conversation" || !this.isReady) return;
    this.turnVersion += 1;
    this.silenceReply();
    this.line?.say({ type: "interrupt" });
    this.show({ phase: "listening" });
    await this.slot.inputs.chat?.stop();
  }

  private silenceReply() {
    this.audioRun = undefined;
    this.audio?.stopPlayback();
  }

  private hear(bytes: Uint8Array) {
    if (this.mode === "dictation") throw new Error("Invalid voice response");
    if (this.isReady && this.audioRun) this.audio?.play(bytes);
  }

  private follow(event: ZavVoiceEvent) {
    switch (event.type) {
      case "ready":
        if (this.isFinishing) return;
        clearTimeout(this.serverWait);
        this.isReady = true;
        return this.show({ phase: "listening" });
      case "paused":
        if (this.isFinishing) return;
        this.isReady = false;
        this.audio?.stopCapture().catch(this.fail);
        this.silenceReply();
        return this.show({ phase: "paused" });
      case "speech-started":
        this.turnVersion += 1;
        this.turnId = event.turnId;
        this.dictated.begin(event.turnId);
        this.silenceReply();
        return this.show({ text: "", ...(!this.isFinishing && { phase: "listening" }) });
      case "ended":
        return this.end();
      default:
        return this.mode === "dictation" ? this.followDictation(event) : this.followCall(event);
    }
  }

  private end() {
    const { text } = this.dictated;
    if (this.mode === "dictation" && text) this.slot.inputs.appendDraft?.(text);
    this.slot.silence();
  }

  private followDictation(event: ZavVoiceEvent) {
    if (event.type === "error") throw new Error(event.message);
    if (event.type === "transcript") this.show({ text: this.dictated.hear(event) });
  }

  private followCall(event: ZavVoiceEvent) {
    const { chat } = this.slot.inputs;
    switch (event.type) {
      case "transcript": {
        if (this.turnId !== undefined && this.turnId !== event.turnId) return;
        const isAsked = event.final && event.text.trim() !== "" && this.isReady;
        return this.show({ text: event.text, ...(isAsked && { phase: "thinking" }) });
      }
      case "session":
        return chat?.acceptVoiceSession(event.sessionId);
      case "message":
        this.awaitsReply = event.message.role === "user";
        return this.takeIn(async () => this.slot.inputs.chat?.acceptVoiceMessage(event.message));
      case "turn-end":
        return this.endTurn();
      case "audio-start":
        if (!this.isReady) return;
        this.turnVersion += 1;
        this.audioRun = event.runId;
        return this.show({ phase: "speaking" });
      case "audio-end":
        if (this.audioRun === event.runId) this.audioRun = undefined;
        return;
      case "error":
        this.silenceReply();
        this.slot.report(new Error(event.message));
        // A paused call stays paused: it listens to nobody.
        if (this.isReady) this.show({ phase: "listening" });
    }
  }

  private takeIn(work: () => Promise<unknown>) {
    this.arrivals = this.arrivals
      .then(async () => {
        if (this.isCurrent) await work();
      })
      .catch(this.fail);
  }

  /** Listens again once the reply has been heard, if nothing else has begun. */
  private endTurn() {
    const { turnId, turnVersion } = this;
    this.takeIn(async () => {
      await this.slot.inputs.chat?.refresh();
      await this.slot.services.refreshCredits();
      if (!this.isCurrent) return;
      await this.audio?.drain();
      const isLatest = this.turnId === turnId && this.turnVersion === turnVersion;
      if (isLatest && this.isReady) this.show({ phase: "listening" });
    });
  }
}
