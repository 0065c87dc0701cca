import { z } from "zod";
import { zavVoiceRates } from "@/server/credits/credits";

export type EbookAudioVoice = {
  id: string;
  name: string;
  provider: "aliyun-beijing" | "elevenlabs";
  /** The provider's own name for the voice, where it differs from ours. */
  providerVoiceId?: string;
  accent: "en-US" | "en-GB";
  gender: "male" | "female";
  /** In Chinese. */
  description: string;
  avatarUrl: string;
  sampleUrl?: string;
};

type Speaker = Pick<EbookAudioVoice, "name" | "accent" | "gender">;

const aliyunVoice = (speaker: Speaker): EbookAudioVoice => {
  const name = speaker.name.toLowerCase();
  return {
    ...speaker,
    id: `loong${name}_v3`,
    provider: "aliyun-beijing",
    description: "",
    avatarUrl: `/voice-avatars/${name}.webp`,
  };
};

const elevenLabsVoice = (speaker: Speaker & { providerVoiceId: string; description: string }) => {
  const id = `elevenlabs-${speaker.name.toLowerCase()}`;
  return {
    ...speaker,
    id,
    provider: "elevenlabs",
    avatarUrl: `/voice-avatars/${id}.webp`,
    sampleUrl: `/voice-previews/${id}.mp3`,
  } satisfies EbookAudioVoice;
};

/** The voices that read books aloud. The server may know more, and then names them itself. */
export const ebookAudioVoices: readonly EbookAudioVoice[] = [
  aliyunVoice({ name: "Andy", accent: "en-US", gender: "male" }),
  aliyunVoice({ name: "Annie", accent: "en-US", gender: "female" }),
  aliyunVoice({ name: "Eric", accent: "en-GB", gender: "male" }),
  aliyunVoice({ name: "Emily", accent: "en-GB", gender: "female" }),
  elevenLabsVoice({
    name: "James",
    providerVoiceId: "EkK5I93UQWFDigLMpZcX",
    accent: "en-US",
    gender: "male",
    description: "磁性沉稳",
  }),
  elevenLabsVoice({
    name: "Michael",
    providerVoiceId: "uju3wxzG5OhpWcoi3SMy",
    accent: "en-US",
    gender: "male",
    description: "清晰知性",
  }),
  elevenLabsVoice({
    name: "Christopher",
    providerVoiceId: "G17SuINrv2H9FC6nvetn",
    accent: "en-GB",
    gender: "male",
    description: "温和可信",
  }),
  elevenLabsVoice({
    name: "Arabella",
    providerVoiceId: "Z3R5wn05IrDiVCyEkUrK",
    accent: "en-US",
    gender: "female",
    description: "神秘叙事",
  }),
  elevenLabsVoice({
    name: "Jessica",
    providerVoiceId: "lxYfHSkYm1EzQzGhdbfc",
    accent: "en-US",
    gender: "female",
    description: "专业自然",
  }),
  elevenLabsVoice({
    name: "Jane",
    providerVoiceId: "RILOU7YmBhvwJGDGjNmP",
    accent: "en-GB",
    gender: "female",
    description: "经典有声书",
  }),
  elevenLabsVoice({
    name: "Amelia",
    providerVoiceId: "ZF6FPAbjXT4488VcRRnw",
    accent: "en-GB",
    gender: "female",
    description: "明亮叙事",
  }),
];

/** The id of a voice of the catalogue. */
export const ebookAudioVoice = z.enum(ebookAudioVoices.map(({ id }) => id));

/** How books are spoken where the voice's provider asks for nothing else. */
export const ebookAudioConfig = {
  model: "cosyvoice-v3-flash",
  /** Paragraphs cut for one version do not fit the audio of another. */
  version: "ebook-audio:v1",
  /** In Hz. */
  sampleRate: 24_000,
  /** Microcredits for a thousand characters. */
  rate: zavVoiceRates.synthesisThousandCharacters,
};

export type EbookAudioVoiceConfig = typeof ebookAudioConfig & {
  provider: EbookAudioVoice["provider"];
  providerVoiceId: string;
  /** What the provider speaks in one piece. */
  maxCharacters: number;
};

export function ebookAudioVoiceConfig(id: string): EbookAudioVoiceConfig {
  const voice = ebookAudioVoices.find((candidate) => candidate.id === id);
  if (!voice) throw new Error(`Unknown ebook audio voice: ${id}`);
  const { provider, providerVoiceId = id } = voice;
  if (provider === "aliyun-beijing")
    return { ...ebookAudioConfig, provider, providerVoiceId, maxCharacters: 20_000 };
  return {
    ...ebookAudioConfig,
    provider,
    providerVoiceId,
    model: "eleven_multilingual_v2",
    version: "ebook-audio:elevenlabs:v1",
    sampleRate: 44_100,
    maxCharacters: 10_000,
  };
}
