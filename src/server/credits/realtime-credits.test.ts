/*
 * Follows usage reports through both functions, first into four token counts and then into a
 * price, with absent reports and wrong totals as the edge cases.
 */
import { realtimeCreditCost, realtimeUsageDetails } from "./realtime-credits";

const usage = (text_tokens?: number, audio_tokens?: number) => ({
  input_tokens: 10,
  output_tokens: 0,
  input_tokens_details: { text_tokens, audio_tokens },
  output_tokens_details: {},
});

test("a call costs what its model reports", () => {
  const counts = realtimeUsageDetails(usage(10));
  expect(counts).toEqual({ inputText: 10, outputText: 0, inputAudio: 0, outputAudio: 0 });
  // 10 text tokens at 105,000 microcredits for 1,000 make 1,050.
  expect(realtimeCreditCost(counts)).toEqual({ microcredits: 1050, complete: true });
  expect(realtimeCreditCost({ ...counts, outputAudio: null })).toEqual({
    microcredits: 1050,
    complete: false,
  });
  expect(realtimeCreditCost(realtimeUsageDetails(undefined))).toEqual({ microcredits: 0, complete: false });
});

// Text 4 and audio 5 make 9, while the fixture's input total stays 10.
test("figures that don't add up are refused", () =>
  expect(() => realtimeUsageDetails(usage(4, 5))).toThrow("Realtime usage breakdown does not match totals"));
