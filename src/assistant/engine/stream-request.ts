import { z } from "zod";
import { joinSignals, withinLimit } from "@/platform/signals";
import { requestSessionRevalidation, sessionGeneration } from "@/server/session/auth-status";
import { isWebPage } from "@/server/storage/web-page";
import { mobileFetchCredentials } from "@/server/transport/endpoints";
import { mobileTrpcHeaders } from "@/server/transport/procedure-client";
import { ZAV_STALE_MS } from "../records/runs";

const refusalSchema = z
  .object({ error: z.string().optional(), message: z.string().optional() })
  .transform(({ error, message }) => error ?? message ?? "")
  .catch("");

async function refusalOf(response: Response) {
  const body: unknown = await response.json().catch(() => undefined);
  return new Error(refusalSchema.parse(body));
}

/**
 * A line that breaks in the middle of a reply has other words on each platform, and one that falls silent has none.
 * Both become the same failure of the network.
 */
function watched(body: ReadableStream<Uint8Array>, giveUp: () => void) {
  const reader = body.getReader();
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      try {
        const { done, value } = await withinLimit(ZAV_STALE_MS, () => reader.read());
        if (done) controller.close();
        else controller.enqueue(value);
      } catch {
        giveUp();
        throw new TypeError("Network request failed");
      }
    },
    cancel: (reason) => reader.cancel(reason),
  });
}

async function openLine(address: Parameters<typeof fetch>[0], options: RequestInit, giveUp: () => void) {
  const generation = sessionGeneration();
  const headers = new Headers(options.headers);
  for (const [name, value] of Object.entries(await mobileTrpcHeaders())) headers.set(name, value);
  const request = { ...options, headers, credentials: mobileFetchCredentials };
  const response = await withinLimit(ZAV_STALE_MS, () => fetch(address, request));
  if (response.status === 401) requestSessionRevalidation(generation);
  if (!response.ok) throw await refusalOf(response);
  // A hotel's sign-in page, say.
  if (isWebPage("", response.headers.get("content-type")))
    throw new SyntaxError("A page came in place of the reply");
  // The phone's own Response takes no stream.
  return response.body ? ({ ok: true, body: watched(response.body, giveUp) } as Response) : response;
}

/** Asks for a reply that arrives in pieces. */
export const streamFetch: typeof fetch = async (address, options) => {
  // Android sends at most five requests to one server at a time; one that was given up must not take a place.
  const line = new AbortController();
  const giveUp = () => line.abort();
  const signals = options?.signal ? [options.signal, line.signal] : [line.signal];
  try {
    return await openLine(address, { ...options, signal: joinSignals(...signals).signal }, giveUp);
  } catch (error) {
    giveUp();
    throw error;
  }
};
