import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { subscribeAppActive } from "@/platform/app-state";
import { playShortClip } from "@/platform/short-clip-player";
import type { ZavSpeechVoice } from "@/preferences/speech-voices";
import { voiceSamples } from "./voice-samples";

type ZavVoicePreviewProps = {
  voice: ZavSpeechVoice;
  /** The sample has ended, or must end. */
  stop: (voice: ZavSpeechVoice) => void;
  fail: (voice: ZavSpeechVoice) => void;
};

/** Plays the sample of a voice once, as long as it is mounted. Draws nothing. */
export function ZavVoicePreview({ voice, stop, fail }: ZavVoicePreviewProps) {
  const focused = useIsFocused();
  const end = useEffectEvent(() => stop(voice));
  const report = useEffectEvent(() => fail(voice));

  useEffect(() => {
    if (!focused) return end();
    const endSound = playShortClip(voiceSamples[voice], { onEnd: () => end(), onError: () => report() });
    const unsubscribe = subscribeAppActive((active) => {
      if (!active) end();
    });
    return () => {
      unsubscribe();
      endSound();
    };
  }, [voice, focused]);
  return null;
}
