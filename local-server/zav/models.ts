import { type ZavModelEntry, zavModels } from "../../src/assistant/records/models";

const unavailable = ["deepseek-v4-pro"];
const withEyes = ["qwen3.8-flash", "qwen3.7-plus"];

/** The last one is for other clients; this app leaves it out. */
export const offeredModels: ZavModelEntry[] = zavModels
  .filter(({ provider, id }) => provider !== "openai" || id === "gpt-6-luna")
  .map((model) => ({
    ...model,
    available: !unavailable.includes(model.id),
    supportsImages: withEyes.includes(model.id),
  }));
