import { z } from "zod";

/** The read-aloud voices of the speech service. */
export const zavSpeechVoice = z.enum([
  "longanyang",
  "longxiaochun_v3",
  "longanyun_v3",
  "longyingtao_v3",
  "longanhuan_v3",
  "longxiaoxia_v3",
]);
export type ZavSpeechVoice = z.infer<typeof zavSpeechVoice>;
export const defaultZavSpeechVoice: ZavSpeechVoice = "longanyang";
