/*
 * Tests the choice of a model, its token prices, and the platform rules for connections, images
 * and summaries. The first three tests run on the model table in `models.ts`, so a change of an
 * id, a multiplier or the default there shows up here.
 */
import {
  aiFunctionSupportsPlatform,
  aiModelConnection,
  modelSupportsImages,
  summaryModelChainLimits,
} from "./ai-platforms";
import { availableZavModelId, findZavModel, isZavComposerModel, zavModelRates, zavModels } from "./models";

// The rows follow the order of fallback: the wanted model, then the default `deepseek-flash`, then
// the first that is available, and undefined when none is.
test.each<[available: string[], wanted: string, chosen?: string]>([
  [["deepseek-flash", "qwen3.7-plus"], "qwen3.7-plus", "qwen3.7-plus"],
  [["deepseek-flash", "qwen3.8-flash"], "qwen3.7-plus", "deepseek-flash"],
  [["qwen3.8-flash"], "qwen3.7-plus", "qwen3.8-flash"],
  [[], "qwen3.7-plus", undefined],
])("of %j, who wants %s gets %s", (available, wanted, chosen) => {
  // Models that are not available stay in the list with a false flag, so the filter is tested too.
  const models = zavModels.map(({ id }) => ({ id, available: available.includes(id) }));
  expect(availableZavModelId(models, wanted)).toBe(chosen);
});

test("a retired model is known, and offered no more", () => {
  const retired = findZavModel("gpt-5.6-sol");
  // Were the model not found, this would be undefined and not false, so the line also proves that
  // it is known.
  expect(retired && isZavComposerModel(retired)).toBe(false);
  // The name "DeepSeek V4.1 Flash" belongs to the id `deepseek-flash`; the lookup goes by id
  // alone.
  expect(findZavModel("deepseek-v4.1-flash")).toBeUndefined();
});

test("a model scales the price of tokens alone", () => {
  // The multiplier 0.5 halves base rates of 100,000 and 400,000. It is also part of the version,
  // while the price of media stays as it was.
  expect(zavModelRates("gpt-6-luna")).toMatchObject({
    version: "v5:zav:gpt-6-luna:0.5",
    aiThousandInputTokens: 50_000,
    aiThousandOutputTokens: 200_000,
    mediaMinute: 2_000_000,
  });
  expect(() => zavModelRates("unknown-model")).toThrow("Unsupported Zav model: unknown-model");
});

test("a platform is spoken to in the way of the model", () => {
  // One platform, two providers: the model decides.
  expect(aiModelConnection("volcano", "deepseek-v4-pro").provider).toBe("volcano-deepseek");
  expect(aiModelConnection("volcano", "doubao-seed-2.1-pro").provider).toBe("openai-compatible");
  expect(() => aiModelConnection("deepseek", "deepseek-v4.1-flash")).toThrow(
    "Unknown AI provider/model pair",
  );
  expect(modelSupportsImages("volcano", "deepseek-v4-pro")).toBe(false);
  expect(aiFunctionSupportsPlatform("api:zav:gpt-6-luna", "openai")).toBe(true);
  expect(aiFunctionSupportsPlatform("ingest:subtitle", "openai")).toBe(false);
});

test("a summary fits both the model and the one that steps in", () => {
  const fallback = { platform: "bailian", model: "qwen3.8-flash" };
  expect(summaryModelChainLimits("deepseek", "deepseek-flash", fallback)).toEqual({
    contextWindowTokens: 1_000_000,
    maxInputTokens: 983_616,
  });
  expect(() => summaryModelChainLimits("openai", "gpt-6.1-sol")).toThrow(
    "summary_model_capability_unavailable",
  );
});
