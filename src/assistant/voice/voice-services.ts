import type { CreateVoiceAudio } from "@/platform/voice-audio-contract";
import type { ZavChat, ZavVoiceContext } from "../engine/chat";
import type { ZavVoiceCapabilities, ZavVoiceMode, ZavVoicePreferences } from "../records/voice";

export type ZavSpeechOptions = {
  userId?: string;
  /** Names the open conversation: a change ends whatever speaks or listens. */
  scope: string;
  enabled: boolean;
  busy?: boolean;
  report: (error: unknown) => void;
  /** What was reported has come right by itself. */
  withdraw: (error: unknown) => void;
  /** Dictation needs it. */
  appendDraft?: (text: string) => void;
  /** Calls need it. */
  chat?: ZavChat;
};

/** What the owner tells with each drawing. */
export type VoiceInputs = Omit<ZavSpeechOptions, "scope"> & {
  capabilities: ZavVoiceCapabilities | undefined;
  preferences: { data: ZavVoicePreferences | undefined; error?: unknown };
};

export type VoiceServices = {
  /** The app is out of sight. */
  isHidden: () => boolean;
  loadAudio: () => Promise<CreateVoiceAudio>;
  createSession: (
    session: { mode: ZavVoiceMode } & Partial<ZavVoiceContext>,
  ) => Promise<{ id: string; ticket: string }>;
  closeSession: (id: string) => Promise<unknown>;
  openSocket: () => WebSocket;
  /** Asks for a message as sound. */
  readAloud: (messageId: string, voice: string, signal: AbortSignal) => Promise<ReadableStream<Uint8Array>>;
  refreshCredits: () => Promise<void>;
};
