/**
 * All that the app does with abort signals. The phone's runtime has no `signal.reason`, `signal.throwIfAborted` or
 * `AbortSignal.abort`, so errors are made here, and callers know them by their names.
 */

const named = (name: string, message: string) => Object.assign(new Error(message), { name });

/** What a request ends with when nobody waits for it any more. */
export const cancelled = () => named("AbortError", "Request cancelled");

/** What a request ends with that nobody has answered in time. */
export const tookTooLong = () => named("TimeoutError", "服务器没有及时回应。");

/** To be called after each wait of a request, so that a cancelled one stops there. */
export function throwIfAborted(signal: AbortSignal | null | undefined) {
  if (signal?.aborted) throw cancelled();
}

/** A signal that fires with the first of them. Release it once the request has ended. */
export function joinSignals(...signals: AbortSignal[]) {
  const controller = new AbortController();
  const abort = () => controller.abort();
  for (const signal of signals) signal.addEventListener("abort", abort);
  if (signals.some(({ aborted }) => aborted)) abort();
  const release = () => {
    for (const signal of signals) signal.removeEventListener("abort", abort);
  };
  return { signal: controller.signal, release };
}

/** Waits for work that others wait for too. The signal ends the waiting at once, and the work goes on. */
export async function waitWithSignal<Result>(work: Promise<Result>, signal?: AbortSignal): Promise<Result> {
  // If all have stopped waiting, its failure would count as unhandled.
  work.catch(() => {});
  throwIfAborted(signal);
  if (!signal) return work;
  let stop = () => {};
  const aborted = new Promise<never>((_, reject) => {
    stop = () => reject(cancelled());
    signal.addEventListener("abort", stop);
  });
  try {
    const result = await Promise.race([work, aborted]);
    throwIfAborted(signal);
    return result;
  } finally {
    signal.removeEventListener("abort", stop);
  }
}

/**
 * Runs work for a limited time, or until the signal around it fires. Work that ignores its signal is no longer waited
 * for. What has been sent may still be carried out: after a change, look before sending it again.
 */
export async function withinLimit<Result>(
  limitMs: number,
  run: (signal: AbortSignal) => Promise<Result>,
  outer?: AbortSignal | null,
): Promise<Result> {
  throwIfAborted(outer);
  const controller = new AbortController();
  let end = (_error: Error) => {};
  const ended = new Promise<never>((_, reject) => {
    end = (error) => {
      // First, or the work would be heard with its own words for a cancelled request.
      reject(error);
      controller.abort();
    };
  });
  const leave = () => end(cancelled());
  const timer = setTimeout(() => end(tookTooLong()), limitMs);
  outer?.addEventListener("abort", leave);
  try {
    return await Promise.race([run(controller.signal), ended]);
  } finally {
    clearTimeout(timer);
    outer?.removeEventListener("abort", leave);
  }
}
