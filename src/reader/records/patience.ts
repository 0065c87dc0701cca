import { withinLimit } from "@/platform/signals";

/** After so long the server does not answer any more, and the learner can only try again. */
const answerLimitMs = 20_000;
export const answered = <Answer>(ask: (signal: AbortSignal) => Promise<Answer>, signal?: AbortSignal) =>
  withinLimit(answerLimitMs, ask, signal);

/** So long a section or a chapter may take on a slow network. */
const downloadLimitMs = 60_000;
export const downloaded = <File>(download: (signal: AbortSignal) => Promise<File>, signal?: AbortSignal) =>
  withinLimit(downloadLimitMs, download, signal);

/** Whoever has waited for a silent server does not wait a second time unasked. */
export const retryUnlessSilent = (failures: number, { name }: Error) =>
  failures < 1 && name !== "TimeoutError";
