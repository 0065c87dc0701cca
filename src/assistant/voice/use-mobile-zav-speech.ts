import { useQuery } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useEffect, useLayoutEffect, useState } from "react";
import { subscribeAppHidden } from "@/platform/app-state";
import { useStore } from "@/platform/use-store";
import { microcreditsPerCredit } from "@/server/credits/credits";
import { useZavVoicePreferences } from "../settings/use-zav-voice-preferences";
import { voiceCapabilitiesQuery, voiceServices } from "./voice-api";
import type { ZavSpeechOptions } from "./voice-services";
import type { VoiceCaptureState } from "./voice-slot";
import { createZavSpeech } from "./zav-speech";

/** Prices are credits, for a minute of dictation and for 1,000 characters that are read aloud. */
export type ZavSpeech = {
  dictation?: VoiceCaptureState;
  call?: VoiceCaptureState;
  /** A dictation or a call holds the conversation. */
  locked: boolean;
  dictationAvailable: boolean;
  dictationPrice: number;
  startDictation: () => void;
  finishDictation: () => void;
  resumeDictation: () => void;
  cancelDictation: () => void;
  callAvailable: boolean;
  startCall: () => void;
  resumeCall: () => void;
  interruptCall: () => void;
  endCall: () => void;
  /** Of reading aloud, like the rest. */
  available: boolean;
  price: number;
  /** The message that is being read. */
  readId?: string;
  /** Reading it again costs nothing. */
  canReplay: (id: string) => boolean;
  /** Reads a message, or stops reading it. */
  read: (id: string) => void;
};

const credits = (microcredits = 0) => microcredits / microcreditsPerCredit;

/** Dictation, calls and reading aloud for the conversation on screen. */
export function useMobileZavSpeech({ scope, ...options }: ZavSpeechOptions): ZavSpeech {
  const { userId, enabled, busy } = options;
  const { data: capabilities } = useQuery({
    ...voiceCapabilitiesQuery(userId),
    enabled: Boolean(userId) && enabled,
  });
  const { voices, error } = useZavVoicePreferences(userId);
  const inputs = { ...options, capabilities, preferences: { data: voices, error } };
  const [speech] = useState(() => createZavSpeech(voiceServices, inputs));
  useLayoutEffect(() => speech.follow(inputs));

  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of them leaves a conversation
  useEffect(() => speech.leave, [speech, userId, scope]);
  const isInFront = useIsFocused() && enabled;
  useEffect(() => {
    if (!isInFront) speech.silence();
  }, [speech, isInFront]);
  useEffect(() => {
    if (busy) speech.makeWay();
  }, [speech, busy]);
  useEffect(() => subscribeAppHidden(speech.leaveApp), [speech]);

  const { capture, readId, recorded } = useStore(speech);
  return {
    ...speech.actions,
    dictation: capture?.mode === "dictation" ? capture : undefined,
    call: capture?.mode === "conversation" ? capture : undefined,
    locked: capture !== undefined,
    dictationAvailable: capabilities?.dictation ?? false,
    dictationPrice: credits(capabilities?.rates.recognitionMinute),
    callAvailable: capabilities?.conversation ?? false,
    available: capabilities?.readAloud ?? false,
    price: credits(capabilities?.rates.synthesisThousandCharacters),
    readId,
    canReplay: (id) => recorded?.id === id && recorded.voice === voices?.speech,
  };
}
