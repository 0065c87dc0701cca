/** To be called after each wait of a request, so that a cancelled one stops there. Callers know the error by its name. */
export function throwIfAborted(signal: AbortSignal | null | undefined) {
  if (!signal?.aborted) return;
  const error = new Error("Request cancelled");
  error.name = "AbortError";
  throw error;
}
