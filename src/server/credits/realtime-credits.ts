// Not run by the app: what the server charges for calls.

import { z } from "zod";
import { creditRates } from "./credits";
import { divideUp, exactAmount } from "./credits-accounting";

/** The model that listens and speaks in calls; the rates below are its prices. */
export const zavRealtimeModel = "qwen-audio-3.0-realtime-flash";

export const zavRealtimeRates = {
  ...creditRates,
  version: "zav-realtime:v1",
  /** Microcredits for 1,000 tokens. */
  realtime: { inputText: 105_000, outputText: 315_000, inputAudio: 420_000, outputAudio: 840_000 },
};

const kinds = ["inputText", "outputText", "inputAudio", "outputAudio"] as const;
type RealtimeKind = (typeof kinds)[number];

const count = z.int().min(0);
const details = z.object({ text_tokens: count.optional(), audio_tokens: count.optional() });

const addsUp = (total: number, { text_tokens = 0, audio_tokens = 0 }: z.infer<typeof details>) =>
  total === text_tokens + audio_tokens;

/** Usage as the model reports it. */
export const zavRealtimeUsage = z
  .object({
    input_tokens: count,
    output_tokens: count,
    input_tokens_details: details,
    output_tokens_details: details,
  })
  .refine(
    (usage) =>
      addsUp(usage.input_tokens, usage.input_tokens_details) &&
      addsUp(usage.output_tokens, usage.output_tokens_details),
    "Realtime usage breakdown does not match totals",
  );

/** Tokens of each kind; null where the model reported none. */
type RealtimeUsageDetails = Record<RealtimeKind, number | null>;

export function realtimeUsageDetails(usage: unknown): RealtimeUsageDetails {
  if (usage === undefined || usage === null)
    return { inputText: null, outputText: null, inputAudio: null, outputAudio: null };
  const { input_tokens_details: input, output_tokens_details: output } = zavRealtimeUsage.parse(usage);
  return {
    inputText: input.text_tokens ?? 0,
    outputText: output.text_tokens ?? 0,
    inputAudio: input.audio_tokens ?? 0,
    outputAudio: output.audio_tokens ?? 0,
  };
}

/** A count that was not reported is neither estimated nor charged; the cost is then incomplete. */
export const realtimeCreditCost = (
  counts: RealtimeUsageDetails,
  rates: Record<RealtimeKind, number> = zavRealtimeRates.realtime,
) => ({
  microcredits: divideUp(
    kinds.reduce((sum, kind) => sum + exactAmount(counts[kind] ?? 0) * exactAmount(rates[kind], true), 0n),
    1000n,
  ),
  complete: kinds.every((kind) => counts[kind] !== null),
});
