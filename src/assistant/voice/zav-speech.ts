/*
 * Turns the learner's presses into activities of one VoiceSlot, which holds at most one at a time.
 * start and read check the current inputs and then let a VoiceCapture or the reader begin; later
 * presses reach the running capture through withCapture. Inputs are read from the slot at each
 * press, so follow must keep them up to date.
 */
import type { ZavVoiceMode } from "../records/voice";
import { ReplyReader } from "./reading";
import { VoiceCapture } from "./voice-capture";
import type { VoiceInputs, VoiceServices } from "./voice-services";
import { VoiceSlot } from "./voice-slot";

/** Speaking and listening in one conversation, one thing at a time. */
export function createZavSpeech(services: VoiceServices, first: VoiceInputs) {
  const slot = new VoiceSlot(services, first);
  const reader = new ReplyReader(slot);
  // Keeps the last capture even after its end; only the shown state tells whether one is on.
  let capture: VoiceCapture | undefined;

  function chosenVoices() {
    const { data, error } = slot.inputs.preferences;
    if (!data) throw error ?? new Error("Voice preferences are still loading");
    return data;
  }

  /** What the dictation or call itself does; nothing without one. */
  const withCapture = (work: (capture: VoiceCapture) => Promise<void>) => () => {
    const running = slot.shown.getState().capture && capture;
    if (running) void slot.attempt(running, () => work(running));
  };

  async function start(mode: ZavVoiceMode) {
    // No await comes between this check and slot.take, so two quick presses can't both begin.
    if (slot.shown.getState().capture) return;
    const voices = chosenVoices();
    const { enabled, busy, userId, capabilities, appendDraft, chat } = slot.inputs;
    const partner = mode === "dictation" ? appendDraft : chat;
    if (!enabled || busy || !userId || !capabilities?.[mode] || !partner) return;
    if (!capabilities.inputAcknowledgements)
      throw new Error("The voice server needs an update before mobile recording is available");
    const next = new VoiceCapture(mode, slot, voices);
    capture = next;
    // The new state shows at once, but next.start waits for released, so the old activity lets go
    // of its audio first.
    const released = slot.take(next, { capture: { mode, phase: "connecting", text: "" } });
    await slot.attempt(next, () => next.start(released));
  }

  async function read(id: string) {
    if (slot.shown.getState().capture) return;
    const { speech } = chosenVoices();
    // A second press on the message being read stops it.
    if (slot.shown.getState().readId === id) return slot.stop();
    const { enabled, busy, userId, capabilities } = slot.inputs;
    if (enabled && !busy && userId && capabilities?.readAloud) await reader.read(id, speech);
  }

  return {
    getState: slot.shown.getState,
    subscribe: slot.shown.subscribe,
    /** To be told after each drawing. */
    follow(inputs: VoiceInputs) {
      slot.inputs = inputs;
    },
    /** Another conversation or account is opened, or none. */
    leave() {
      slot.silence();
      reader.forget();
    },
    silence: slot.silence,
    /** A reply is being written. That of a call is its own. */
    makeWay() {
      // Without a capture the mode is undefined, so a reply being read aloud is ended here too.
      if (slot.shown.getState().capture?.mode !== "conversation") slot.silence();
    },
    leaveApp: withCapture((running) => running.leaveApp()),
    /** What the learner may press. They stay the same functions. */
    actions: {
      // chosenVoices and the acknowledgement check can throw before there is an activity to fail,
      // so those errors are reported here.
      startDictation: () => void start("dictation").catch(slot.report),
      finishDictation: withCapture((running) => running.finish()),
      resumeDictation: withCapture((running) => running.resume()),
      cancelDictation: slot.silence,
      startCall: () => void start("conversation").catch(slot.report),
      resumeCall: withCapture((running) => running.resume()),
      interruptCall: withCapture((running) => running.interrupt()),
      endCall: slot.silence,
      read: (id: string) => void read(id).catch(slot.report),
    },
  };
}
