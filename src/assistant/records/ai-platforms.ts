// Not run by the app: where the server has its AI work done.

import { z } from "zod";
import { aiModelDescriptor } from "@/model/ai-model-descriptor";
import { aiPlatformAddresses } from "@/platform/build-settings";
import { retiredZavOpenAIModel, zavModels, zavOpenAIModels } from "./models";

type AiPlatformId = keyof typeof aiPlatformAddresses;
type AiProvider = z.infer<typeof aiModelDescriptor>["provider"];
type AiPlatform = { id: AiPlatformId; name: string; mode: AiProvider; baseURL: string };

/**
 * Address and path are joined as plain strings, with no slash added or removed, so each path
 * brings its own leading slash.
 */
const platform = (id: AiPlatformId, name: string, mode: AiProvider, path: string): AiPlatform => ({
  id,
  name,
  mode,
  baseURL: aiPlatformAddresses[id] + path,
});

/**
 * The mode becomes the provider of a connection, except for DeepSeek models on bailian and
 * volcano, which aiModelConnection names differently.
 */
export const aiPlatforms: readonly AiPlatform[] = [
  platform("openai", "OpenAI", "openai-responses", "/v1"),
  platform("deepseek", "DeepSeek", "deepseek", "/v1"),
  platform("bailian", "Qwen / Bailian", "openai-compatible", "/compatible-mode/v1"),
  platform("volcano", "Volcano Coding Plan", "openai-compatible", "/api/coding/v3"),
];

type AiPresetModel = { id: string; name: string; platform: AiPlatformId };

/**
 * Shared by the bailian and volcano rows only: the deepseek platform lists a model of the same
 * name under the id deepseek-flash.
 */
const deepseekV41 = { id: "deepseek-v4.1-flash", name: "DeepSeek V4.1 Flash" };
/**
 * One id for three platforms. modelSupportsImages compares against it too, so a change here also
 * moves that exception.
 */
const deepseekV4 = { id: "deepseek-v4-pro", name: "DeepSeek V4 Pro" };

/**
 * A model id alone does not identify a row, as deepseek-v4-pro stands under three platforms.
 * Lookups therefore compare platform and id together.
 */
export const aiPresetModels: readonly AiPresetModel[] = [
  ...zavOpenAIModels.map(({ id, name }) => ({ id, name, platform: "openai" as const })),
  { id: "deepseek-flash", name: "DeepSeek V4.1 Flash", platform: "deepseek" },
  { ...deepseekV4, platform: "deepseek" },
  { id: "qwen3.8-flash", name: "Qwen3.8 Flash", platform: "bailian" },
  { id: "qwen3.7-plus", name: "Qwen3.7 Plus", platform: "bailian" },
  { ...deepseekV41, platform: "bailian" },
  { ...deepseekV4, platform: "bailian" },
  { ...deepseekV41, platform: "volcano" },
  { ...deepseekV4, platform: "volcano" },
  { id: "doubao-seed-2.1-pro", name: "Doubao Seed 2.1 Pro", platform: "volcano" },
  { id: "doubao-seed-2.1-lite", name: "Doubao Seed 2.1 Lite", platform: "volcano" },
];

/**
 * Takes any string and gives undefined for an id that is not listed, which callers have to handle.
 */
export const presetPlatform = (id: string) => aiPlatforms.find((row) => row.id === id);

/**
 * Searches the listed rows only; presetModel adds the retired model on top of this, for choices
 * that were made earlier.
 */
export const selectablePresetModel = (platformId: string, id: string) =>
  aiPresetModels.find((row) => row.platform === platformId && row.id === id);

/** Also finds the model that can be chosen no more. */
export const presetModel = (platformId: string, id: string): AiPresetModel | undefined =>
  platformId === "openai" && id === retiredZavOpenAIModel.id
    ? { id, name: retiredZavOpenAIModel.name, platform: platformId }
    : selectablePresetModel(platformId, id);

/** All models but one understand pictures. */
export const modelSupportsImages = (platformId: string, model: string) =>
  presetModel(platformId, model) !== undefined && model !== deepseekV4.id;

type SummaryModelLimits = { contextWindowTokens: number; maxInputTokens: number };

/** How much text a model takes for one summary. */
export function summaryModelLimits(platformId: string, model: string): SummaryModelLimits {
  // Every openai model is refused here, the retired one included, with the same error as an
  // unknown pair. Callers get an exception, never a guessed limit.
  if (platformId === "openai" || !presetModel(platformId, model))
    throw new Error("summary_model_capability_unavailable");
  // The window is the same for all models that get this far, and only the input differs:
  // qwen3.8-flash gets 983,616 tokens, deepseek-v4-pro gets 1,000,000.
  return {
    contextWindowTokens: 1_000_000,
    maxInputTokens: model.startsWith("qwen") ? 983_616 : 1_000_000,
  };
}

/** What both the model and the one that steps in for it can take. */
export function summaryModelChainLimits(
  platformId: string,
  model: string,
  fallback?: { platform: string; model: string },
): SummaryModelLimits {
  const first = summaryModelLimits(platformId, model);
  // Without a fallback the first limits stand in for the second, so the minimum changes nothing.
  // With deepseek-v4-pro first and qwen3.7-plus behind it, the input limit falls to 983,616. A
  // fallback that has no known limits throws, even when the first model has them.
  const second = fallback ? summaryModelLimits(fallback.platform, fallback.model) : first;
  return {
    contextWindowTokens: Math.min(first.contextWindowTokens, second.contextWindowTokens),
    maxInputTokens: Math.min(first.maxInputTokens, second.maxInputTokens),
  };
}

/**
 * Turns a stored choice into what is needed to reach the model. The pair is checked through
 * presetModel, so the retired model still connects, while a model listed under another platform
 * throws.
 */
export function aiModelConnection(platformId: string, modelName: string): z.infer<typeof aiModelDescriptor> {
  const found = presetPlatform(platformId);
  if (!found || !presetModel(platformId, modelName)) throw new Error("Unknown AI provider/model pair");
  const { id, mode, baseURL } = found;
  // DeepSeek models on these two hosts get a provider of their own: deepseek-v4-pro on volcano
  // becomes volcano-deepseek, whereas doubao-seed-2.1-pro there keeps openai-compatible. On the
  // deepseek platform itself the mode already says deepseek.
  const hosted = modelName.startsWith("deepseek") && (id === "bailian" || id === "volcano");
  return { platform: id, modelName, baseURL, provider: hosted ? `${id}-deepseek` : mode };
}

/** The model that steps in when another one fails, with the server's key for it. */
export const aiFallbackConnection = aiModelDescriptor.extend({ apiKey: z.string().min(1).max(4096) });

/** How one call of a model went. */
export const aiCallDiagnostic = z.strictObject({
  role: z.enum(["primary", "fallback"]),
  validationFailed: z.boolean().optional(),
  providerErrorCode: z.string().max(128).optional(),
  providerErrorMessage: z.string().max(2000).optional(),
  providerRequestId: z.string().max(256).optional(),
  primaryProvider: z.string().min(1).max(128),
  primaryModel: z.string().min(1).max(256),
});

type AiFunction = { id: string; label: string; group: "API" | "Ingest" };

/**
 * The closing colon matters: it keeps api:zav-background from counting as a conversation in
 * isZavFunction.
 */
const zavFunctionPrefix = "api:zav:";
const chineseSegmentationLabel = "字幕智能断句";

/** The kinds of AI work, each of which the server can give to another model. */
export const aiFunctions: readonly AiFunction[] = [
  { id: "api:zav-background", label: "Zav suggestions", group: "API" },
  ...zavModels.map(({ id }) => ({
    id: zavFunctionPrefix + id,
    label: `Zav · ${id}`,
    group: "API" as const,
  })),
  { id: "api:sentence", label: "Sentence analysis and correction", group: "API" },
  { id: "api:dictionary", label: "Dictionary generation and context", group: "API" },
  { id: "api:chat", label: "Chat", group: "API" },
  { id: "ingest:translated-pdf", label: "PDF block translation", group: "Ingest" },
  { id: "ingest:source-summary", label: "Source summaries", group: "Ingest" },
  { id: "ingest:subtitle-segmentation", label: chineseSegmentationLabel, group: "Ingest" },
  { id: "ingest:subtitle", label: "Subtitle translation", group: "Ingest" },
  { id: "ingest:metadata", label: "Episode metadata", group: "Ingest" },
  { id: "ingest:highlights", label: "Highlights extraction", group: "Ingest" },
  { id: "ingest:highlight-translation", label: "Highlight translation", group: "Ingest" },
  { id: "ingest:phrases", label: "Phrase extraction", group: "Ingest" },
  { id: "ingest:document-metadata", label: "Document metadata", group: "Ingest" },
  { id: "ingest:document-translation", label: "Document translation", group: "Ingest" },
];

/**
 * Demands an exact id from the list, so a conversation id counts only while its model is in the
 * catalogue.
 */
export const isAiFunction = (id: string) => aiFunctions.some((row) => row.id === id);

/** Whether the function is a conversation with one of the models of the catalogue. */
export const isZavFunction = (id: string) => id.startsWith(zavFunctionPrefix) && isAiFunction(id);

/**
 * Besides the conversations, these are the functions that may go to openai.
 */
const openAIFunctions = ["api:chat", "api:sentence", "api:dictionary"];

/**
 * Only openai is restricted: ingest:phrases gives false with it and true with deepseek. For other
 * platforms neither id is looked up, so an unknown one gives true as well.
 */
export const aiFunctionSupportsPlatform = (functionId: string, platformId: string) =>
  platformId !== "openai" || isZavFunction(functionId) || openAIFunctions.includes(functionId);
