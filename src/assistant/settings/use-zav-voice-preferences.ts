import { storedValue, unknownValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { defaultZavSpeechVoice } from "@/preferences/speech-voices";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { defaultZavCallVoice, type ZavVoicePreferences, zavVoicePreferencesSchema } from "../records/voice";

const defaults: ZavVoicePreferences = { speech: defaultZavSpeechVoice, call: defaultZavCallVoice };

/** Null is a choice that cannot be read. The learner hears of it before other voices speak. */
const storedVoices = (userId: string) =>
  storedValue<ZavVoicePreferences | null>({
    key: `brimvex.zav.voice.${userId}`,
    name: "assistant voices",
    parse(text) {
      try {
        return zavVoicePreferencesSchema.parse(JSON.parse(text));
      } catch {
        return null;
      }
    },
    fallback: defaults,
  });

/** The voices that the learner has chosen on this device. */
export function useZavVoicePreferences(userId?: string) {
  const stored = userId ? storedVoices(userId) : undefined;
  const { value, isReading, error } = useStore(stored ?? unknownValue);
  const save = useSingleMutation({
    mutationFn: async (preferences: ZavVoicePreferences) => {
      if (!stored) throw new Error("Sign in to save voice preferences");
      await stored.save(preferences);
    },
  });
  return {
    voices: value ?? undefined,
    isReading,
    error: value === null ? new Error("The stored voices cannot be read") : error,
    /** Another try would read the same text: it begins anew. */
    retry: () => (value === null ? stored?.set(defaults) : void stored?.read()),
    save,
  };
}
