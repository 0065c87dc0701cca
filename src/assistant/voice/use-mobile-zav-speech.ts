import { useQuery } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import { subscribeAppHidden } from "@/platform/app-state";
import { microcreditsPerCredit } from "@/server/credits/credits";
import type { UseMobileZavSpeech } from "../contracts";
import { useZavVoicePreferences } from "../settings/use-zav-voice-preferences";
import { voiceCapabilitiesQuery, voiceServices } from "./voice-api";
import { createZavSpeech } from "./zav-speech";

const credits = (microcredits = 0) => microcredits / microcreditsPerCredit;

/** Dictation, calls and reading aloud for the conversation on screen. */
export const useMobileZavSpeech: UseMobileZavSpeech = ({ scope, ...options }) => {
  const { userId, enabled, busy } = options;
  const { data: capabilities } = useQuery({
    ...voiceCapabilitiesQuery(userId),
    enabled: Boolean(userId) && enabled,
  });
  const { data: voices, error } = useZavVoicePreferences(userId).query;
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

  const { capture, readId, recorded } = useSyncExternalStore(
    speech.subscribe,
    speech.getState,
    speech.getState,
  );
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
};
