import { randomUUID } from "node:crypto";
import { z } from "zod";
import { zavSessionContextSchema } from "../../src/assistant/records/contexts";
import { zavPositionSchema } from "../../src/assistant/records/positions";
import { zavConversationReferencesSchema } from "../../src/assistant/records/references";
import { zavVoiceLimits, zavVoiceMode } from "../../src/assistant/records/voice";
import { zavVoiceRates } from "../../src/server/credits/credits";
import { speechCreditCost } from "../../src/server/credits/credits-accounting";
import { requireCredits } from "../rules/ai-work";
import { requireConversation } from "../rules/conversations";
import { chargeSpeech } from "../rules/credit-charges";
import { creditAccount } from "../rules/credits";
import { type LearnerContext, refusal } from "../trpc";

const { recognitionMinute, synthesisThousandCharacters, version } = zavVoiceRates;

export const voiceCapabilities = {
  dictation: true,
  conversation: true,
  readAloud: true,
  inputAcknowledgements: true,
  rates: { recognitionMinute, synthesisThousandCharacters },
};

type VoiceWork = { kind: "recognition" | "synthesis"; quantity: number; requestId: string };

/** Takes the price of speech once for each request; refuses it when nobody can pay. */
export function chargeVoice(context: LearnerContext, { kind, quantity, requestId }: VoiceWork) {
  const at = new Date(context.now());
  const account = creditAccount(context.world.credits, context.user.id, at);
  if (account.operations.some((operation) => operation.requestId === requestId)) return;
  requireCredits(context);
  const rate = kind === "recognition" ? recognitionMinute : synthesisThousandCharacters;
  chargeSpeech(account, at, {
    requestId,
    rateVersion: version,
    cost: speechCreditCost(kind, quantity, rate),
    label: kind === "recognition" ? "Speech recognition" : "Reading aloud",
  });
}

export const voiceSessionInput = z.object({
  mode: zavVoiceMode,
  sessionId: z.string().min(1).max(200).optional(),
  context: zavSessionContextSchema.default({ type: "general" }),
  position: zavPositionSchema.optional(),
  initialReferences: zavConversationReferencesSchema.optional(),
});

export type VoiceSession = z.output<typeof voiceSessionInput> & {
  id: string;
  ownerId: string;
  createdAt: number;
  /** Opens the line once. */
  ticket?: string;
  hangUp?: () => void;
};

/** They end with this process, as their lines do. */
const sessions = new Map<string, VoiceSession>();

export function createVoiceSession(context: LearnerContext, input: z.output<typeof voiceSessionInput>) {
  if (input.sessionId) requireConversation(context, input.sessionId);
  requireCredits(context);
  const [id, ticket] = [`voice_${randomUUID()}`, randomUUID()];
  sessions.set(id, { ...input, id, ticket, ownerId: context.user.id, createdAt: context.now() });
  return { id, ticket };
}

/** Closing again is no error: the line may have ended by itself. */
export function closeVoiceSession({ user }: LearnerContext, id: string) {
  const session = sessions.get(id);
  if (session?.ownerId !== user.id) throw refusal("NOT_FOUND", "There is no such voice session");
  delete session.ticket;
  session.hangUp?.();
}

/** The session that a ticket opens, if it is not too late. */
export function takeTicket(ticket: string, now: number) {
  const session = [...sessions.values()].find((each) => each.ticket === ticket);
  if (!session || now - session.createdAt > zavVoiceLimits.ticketMs) return undefined;
  delete session.ticket;
  return session;
}

/** How long a piece of sound plays, in milliseconds. */
export const playingTime = ({ length }: Buffer) => length / 2 / (zavVoiceLimits.inputSampleRate / 1000);

const loudness = 2000;
const pauseWithin = 700;

/**
 * Hears when somebody speaks, by loudness alone. Time is that of the sound, so a slow line changes nothing.
 */
export class Ear {
  private loud = 0;
  private quiet = 0;
  private turn = 0;
  isListening = false;

  /** Less sound than `needed` milliseconds in a row begins no turn. */
  hear(frame: Buffer, needed: number): "began" | "ended" | "idle" | undefined {
    const time = playingTime(frame);
    const samples = new Int16Array(frame.buffer.slice(frame.byteOffset, frame.byteOffset + frame.length));
    const isLoud = samples.some((sample) => Math.abs(sample) > loudness);
    this.loud = isLoud ? this.loud + time : 0;
    this.quiet = isLoud ? 0 : this.quiet + time;
    if (this.isListening) {
      this.turn += time;
      if (this.quiet < pauseWithin && this.turn < zavVoiceLimits.utteranceMs) return undefined;
      this.isListening = false;
      return "ended";
    }
    if (isLoud && this.loud >= needed) {
      Object.assign(this, { isListening: true, turn: 0 });
      return "began";
    }
    return this.quiet >= zavVoiceLimits.idleMs ? "idle" : undefined;
  }

  /** Silence counts anew. */
  rest() {
    Object.assign(this, { loud: 0, quiet: 0 });
  }
}
