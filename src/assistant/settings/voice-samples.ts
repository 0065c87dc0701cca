import { voiceSampleAddress } from "@/platform/build-settings";
import { type ZavSpeechVoice, zavSpeechVoice } from "@/preferences/speech-voices";
import { webAppOrigin } from "@/server/transport/endpoints";

const folder = voiceSampleAddress || `${webAppOrigin.replace(/\/$/, "")}/voice-samples`;

/** A few seconds of each read-aloud voice, which cost nothing. */
export const voiceSamples = Object.fromEntries(
  zavSpeechVoice.options.map((voice) => [voice, `${folder}/${voice}.mp3`]),
) as Record<ZavSpeechVoice, string>;
