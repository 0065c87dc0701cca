import { z } from "zod";
import { creditRates } from "@/server/credits/credits";

type ZavModel = {
  id: string;
  name: string;
  provider: "deepseek" | "qwen" | "openai";
  /** Scales what each token costs. */
  multiplier: number;
};

export const zavOpenAIModels: readonly ZavModel[] = [
  { id: "gpt-5.4-mini", name: "GPT-5.4 Mini", provider: "openai", multiplier: 4 },
  { id: "gpt-5.6-luna", name: "GPT-5.6 Luna", provider: "openai", multiplier: 1 },
  { id: "gpt-6.1-sol", name: "GPT-6.1 Sol", provider: "openai", multiplier: 10 },
  { id: "gpt-6.1-terra", name: "GPT-6.1 Terra", provider: "openai", multiplier: 5 },
  { id: "gpt-6-luna", name: "GPT-6 Luna", provider: "openai", multiplier: 0.5 },
];

export const zavModels: readonly ZavModel[] = [
  { id: "deepseek-flash", name: "DeepSeek V4.1 Flash", provider: "deepseek", multiplier: 1 },
  { id: "deepseek-v4-pro", name: "DeepSeek V4 Pro", provider: "deepseek", multiplier: 3.5 },
  { id: "qwen3.8-flash", name: "Qwen3.8 Flash", provider: "qwen", multiplier: 1 },
  { id: "qwen3.7-plus", name: "Qwen3.7 Plus", provider: "qwen", multiplier: 2 },
  ...zavOpenAIModels,
];

/** It can no longer be chosen, but old conversations and preferences name it. */
export const retiredZavOpenAIModel: ZavModel = {
  id: "gpt-5.6-sol",
  name: "GPT-5.6 Sol",
  provider: "openai",
  multiplier: 20,
};

export const zavModelIds = [...zavModels, retiredZavOpenAIModel].map(({ id }) => id);
export const defaultZavModelId = "deepseek-flash";

/** A model as the server offers it. It may know models and providers that this table does not. */
export const zavModelEntrySchema = z.object({
  id: z.string(),
  name: z.string(),
  provider: z.string(),
  multiplier: z.number(),
  available: z.boolean(),
  supportsImages: z.boolean(),
});
export type ZavModelEntry = z.infer<typeof zavModelEntrySchema>;

export const findZavModel = (id: string) =>
  [...zavModels, retiredZavOpenAIModel].find((model) => model.id === id);

/** Whether the learner may choose this model for a question. */
export const isZavComposerModel = ({ id, provider }: Pick<ZavModelEntry, "id" | "provider">) =>
  !id.startsWith("gpt-") && provider !== "openai";

/** The wanted model, else the default one, else any that is available. */
export function availableZavModelId(
  models: readonly Pick<ZavModelEntry, "id" | "available">[],
  wanted: string | undefined,
) {
  const ids = models.filter(({ available }) => available).map(({ id }) => id);
  return [wanted, defaultZavModelId].find((id) => id !== undefined && ids.includes(id)) ?? ids[0];
}

export function zavModelRates(id: string): typeof creditRates {
  const model = findZavModel(id);
  if (!model) throw new Error(`Unsupported Zav model: ${id}`);
  return {
    ...creditRates,
    version: `${creditRates.version}:zav:${id}:${model.multiplier}`,
    aiThousandInputTokens: creditRates.aiThousandInputTokens * model.multiplier,
    aiThousandOutputTokens: creditRates.aiThousandOutputTokens * model.multiplier,
  };
}
