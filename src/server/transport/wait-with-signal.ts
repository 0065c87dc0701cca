import { throwIfAborted } from "./abort";

/** Waits for work that others wait for too: whoever gives up stops waiting at once, and the work goes on. */
export async function waitWithSignal<Result>(work: Promise<Result>, signal?: AbortSignal): Promise<Result> {
  // Its failure is news to those who still wait, and to nobody else.
  work.catch(() => {});
  throwIfAborted(signal);
  if (!signal) return work;
  let stop = () => {};
  const aborted = new Promise<void>((resolve) => {
    stop = resolve;
    signal.addEventListener("abort", stop);
  });
  try {
    const result = await Promise.race([work, aborted.then(() => undefined as never)]);
    throwIfAborted(signal);
    return result;
  } finally {
    signal.removeEventListener("abort", stop);
  }
}
