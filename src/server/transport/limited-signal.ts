/**
 * A signal for one request: it fires after a time, or with the signal around it. Release it once the request has
 * ended. The phone's runtime has neither `AbortSignal.timeout` nor `AbortSignal.any`.
 */
export function limitedSignal(limitMs: number, outer?: AbortSignal) {
  const controller = new AbortController();
  const abort = () => {
    release();
    controller.abort();
  };
  const timer = setTimeout(abort, limitMs);
  const release = () => {
    clearTimeout(timer);
    outer?.removeEventListener("abort", abort);
  };
  outer?.addEventListener("abort", abort);
  if (outer?.aborted) abort();
  return { signal: controller.signal, release };
}
