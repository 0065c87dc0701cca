import { z } from "zod";
import { defaultZavSpeechVoice, zavSpeechVoice } from "@/preferences/speech-voices";

/** The voices in which the assistant speaks in calls, in the order of its settings. */
export const zavCallVoice = z.enum([
  "longanqian",
  "longanlingxin",
  "longanlingxi",
  "longanxiaoxin",
  "longanlufeng",
]);
export type ZavCallVoice = z.infer<typeof zavCallVoice>;
export const defaultZavCallVoice: ZavCallVoice = "longanqian";

export const zavVoiceMode = z.enum(["dictation", "conversation"]);
export type ZavVoiceMode = z.infer<typeof zavVoiceMode>;

/** Sound is whole numbers of 16 bits, little-endian, on one channel, in both directions. */
export const zavVoiceLimits = {
  /** Samples a second. */
  inputSampleRate: 16_000,
  outputSampleRate: 24_000,
  idleMs: 30_000,
  utteranceMs: 90_000,
  connectionMs: 1_800_000,
  ticketMs: 30_000,
  leaseMs: 45_000,
} as const;

/** Asks for a reply to be read aloud. Each `requestId` is charged once. */
export const zavReadSpeechInput = z.strictObject({
  requestId: z.uuid(),
  voice: zavSpeechVoice.default(defaultZavSpeechVoice),
});

/** What the app says on the voice socket; its sound travels in binary frames. */
export const zavVoiceCommand = z.discriminatedUnion("type", [
  z.strictObject({
    type: z.literal("auth"),
    ticket: z.uuid(),
    /** Asks for "input-ack". */
    acknowledgeInput: z.boolean().optional(),
    voice: zavSpeechVoice.default(defaultZavSpeechVoice),
    callVoice: zavCallVoice.default(defaultZavCallVoice),
  }),
  z.strictObject({ type: z.literal("finish") }),
  z.strictObject({ type: z.literal("pause") }),
  z.strictObject({ type: z.literal("resume") }),
  z.strictObject({ type: z.literal("interrupt") }),
]);
export type ZavVoiceCommand = z.input<typeof zavVoiceCommand>;

const record = z.record(z.string(), z.unknown());

/** What the server says on the voice socket. */
export const zavVoiceEvent = z.discriminatedUnion("type", [
  /** All bytes of sound that it has taken since the socket opened. */
  z.object({ type: z.literal("input-ack"), bytes: z.int().min(0) }),
  z.object({ type: z.literal("ready"), id: z.string() }),
  z.object({ type: z.literal("paused") }),
  z.object({ type: z.literal("speech-started"), turnId: z.string() }),
  z.object({ type: z.literal("transcript"), text: z.string(), final: z.boolean(), turnId: z.string() }),
  z.object({ type: z.literal("session"), sessionId: z.string() }),
  z.object({
    type: z.literal("message"),
    message: z.object({
      id: z.string(),
      role: z.enum(["user", "assistant"]),
      parts: z.array(record),
      metadata: record.optional(),
    }),
  }),
  z.object({
    type: z.literal("turn-end"),
    runId: z.string(),
    status: z.enum(["completed", "cancelled", "failed"]),
  }),
  z.object({ type: z.literal("audio-start"), runId: z.string() }),
  z.object({ type: z.literal("audio-end"), runId: z.string() }),
  z.object({ type: z.literal("error"), message: z.string() }),
  z.object({ type: z.literal("ended") }),
]);
export type ZavVoiceEvent = z.infer<typeof zavVoiceEvent>;

/** What the server can do for voices, and its prices in microcredits. */
export const zavVoiceCapabilitiesSchema = z.object({
  dictation: z.boolean(),
  conversation: z.boolean(),
  readAloud: z.boolean(),
  /** An older server doesn't say that it counts what it hears: nothing is recorded for it. */
  inputAcknowledgements: z.boolean().optional(),
  rates: z.object({ recognitionMinute: z.int(), synthesisThousandCharacters: z.int() }),
});
export type ZavVoiceCapabilities = z.infer<typeof zavVoiceCapabilitiesSchema>;

/** The learner's choice, kept on the device. */
export const zavVoicePreferencesSchema = z.object({ speech: zavSpeechVoice, call: zavCallVoice });
export type ZavVoicePreferences = z.infer<typeof zavVoicePreferencesSchema>;
