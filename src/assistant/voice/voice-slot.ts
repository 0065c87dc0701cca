import { endSoundTurn, takeSoundTurn } from "@/platform/sound-turn";
import { Store } from "@/platform/store";
import type { VoiceAudio } from "@/platform/voice-audio-contract";
import type { ZavVoiceMode } from "../records/voice";
import type { VoiceInputs, VoiceServices } from "./voice-services";

export type VoiceCaptureState = {
  mode: ZavVoiceMode;
  phase: "connecting" | "listening" | "paused" | "thinking" | "speaking" | "finishing";
  /** What has been understood so far. */
  text: string;
};

/** What listens or speaks: a dictation, a call, or a reply that is read aloud. */
export class VoiceActivity {
  audio: VoiceAudio | undefined;

  /** Lets go of everything at once; what takes time is told. */
  release(): Promise<unknown>[] {
    return this.audio ? [this.audio.close()] : [];
  }
}

type VoiceState = {
  capture?: VoiceCaptureState;
  /** The message that is being read. */
  readId?: string;
  /** A message that is still here as sound. */
  recorded?: { id: string; voice: string };
};

/** Holds the one activity of a conversation, and ends it. */
export class VoiceSlot {
  private activity: VoiceActivity | undefined;
  /** Ends with the last release, and never fails. */
  private released = Promise.resolve();
  /** What the conversation shows of the activity. */
  readonly shown = new Store<VoiceState>({});

  constructor(
    readonly services: VoiceServices,
    public inputs: VoiceInputs,
  ) {}

  readonly report = (error: unknown) => this.inputs.report(error);

  isCurrent(activity: VoiceActivity) {
    return this.activity === activity;
  }

  /** Another activity takes the place. Done once the one before has let go. */
  take(activity: VoiceActivity, state: VoiceState) {
    const released = this.stop();
    this.activity = activity;
    this.shown.change(state);
    return released;
  }

  /** Ends whatever is on. What it costs shows afterwards. */
  readonly stop = (): Promise<void> => {
    const { activity, released } = this;
    if (!activity) return released;
    this.activity = undefined;
    this.shown.change({ capture: undefined, readId: undefined });
    endSoundTurn(this.silence);
    const done = this.finish([released, ...activity.release()]);
    this.released = done.catch(() => {});
    return done;
  };

  private async finish(releases: Promise<unknown>[]) {
    const ends = await Promise.allSettled(releases);
    await this.services.refreshCredits();
    for (const end of ends) if (end.status === "rejected") throw end.reason;
  }

  readonly silence = () => void this.stop().catch(this.report);

  fail(activity: VoiceActivity, error: unknown) {
    if (!this.isCurrent(activity)) return;
    this.report(error);
    this.silence();
  }

  /** A failure of the work ends the activity. */
  async attempt(activity: VoiceActivity, work: () => Promise<void>) {
    try {
      await work();
    } catch (error) {
      this.fail(activity, error);
    }
  }

  /** Opens the loudspeaker for an activity, and with a listener the microphone. False when it was ended meanwhile. */
  async openAudio(activity: VoiceActivity, onFrame?: (frame: ArrayBuffer) => void) {
    const Audio = await this.services.loadAudio();
    if (!this.isCurrent(activity)) return false;
    await activity.audio?.close();
    if (!this.isCurrent(activity)) return false;
    const audio = new Audio((error) => {
      if (activity.audio === audio) this.fail(activity, error);
    });
    activity.audio = audio;
    takeSoundTurn(this.silence);
    await audio.start(onFrame);
    return this.isCurrent(activity);
  }
}
