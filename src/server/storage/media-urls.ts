import { z } from "zod";
import { throwIfAborted } from "@/platform/signals";
import { isNetworkFailure } from "../transport/network-failure";

/** A signed URL is given up this long before its end, so that a request begun with it can still finish. */
const expiryMarginMs = 30_000;

/** When a URL was signed and for how long, in milliseconds; null for one without a signature of the known form. */
function signatureOf(url: string) {
  const query = /^https?:\/\/[^/?#]+(?:\/[^?#]*)?\?([^#]*)/i.exec(url)?.[1];
  const signed = /(?:^|&)X-Amz-Date=(\d{4})(\d\d)(\d\d)T(\d\d)(\d\d)(\d\d)Z(?:&|$)/.exec(query ?? "");
  const seconds = Number(/(?:^|&)X-Amz-Expires=(\d+)(?:&|$)/.exec(query ?? "")?.[1]);
  if (!signed || !Number.isSafeInteger(seconds) || seconds === 0) return null;
  const [, year, month, day, hour, minute, second] = signed;
  const signedAt = Date.parse(`${year}-${month}-${day}T${hour}:${minute}:${second}Z`);
  return Number.isNaN(signedAt) ? null : { signedAt, lifetime: seconds * 1000 };
}

/** When a signed URL ends by the server's clock, in epoch milliseconds; null for one that does not end. */
export function mediaReadUrlExpiry(url: string) {
  const signature = signatureOf(url);
  return signature && signature.signedAt + signature.lifetime;
}

/** When a URL that has just been read ends by the phone's own clock, which may be wrong. */
export function freshMediaUrlExpiry(url: string) {
  const signature = signatureOf(url);
  return signature && Date.now() + signature.lifetime;
}

/** Whether a new request may still use the URL. An unsigned URL never expires. */
export function mediaReadUrlIsCurrent(url: string, expiresAt?: string | null) {
  const expiry = expiresAt ? Date.parse(expiresAt) : mediaReadUrlExpiry(url);
  return expiry === null || expiry > Date.now() + expiryMarginMs;
}

/** The same for every signed URL of one stored object. */
export function mediaReadObjectIdentity(url: string) {
  try {
    const { origin, pathname } = new URL(url);
    return origin + pathname;
  } catch {
    return url.replace(/[?#].*$/s, "");
  }
}

/** GETs a URL; an expired or refused signed one is renewed once. */
export async function fetchRenewableMedia(url: string, renew?: () => Promise<string>, signal?: AbortSignal) {
  const get = (address: string) => {
    throwIfAborted(signal);
    // The signature is the permission: an object store must never see the learner's session.
    return fetch(address, { credentials: "omit", signal });
  };
  throwIfAborted(signal);
  if (!renew || mediaReadUrlExpiry(url) === null) return get(url);
  if (mediaReadUrlIsCurrent(url)) {
    try {
      const response = await get(url);
      if (response.status !== 401 && response.status !== 403) return response;
      // An unread body keeps its connection busy. Not awaited: its failure concerns nobody.
      response.body?.cancel().catch(() => {});
    } catch (error) {
      throwIfAborted(signal);
      // Browsers report a refusal without CORS headers as a network failure.
      if (!isNetworkFailure(error, signal)) throw error;
    }
  }
  return get(await renew());
}

const subtitleSources = z.object({
  subtitleUrl: z.string().nullish(),
  subtitles: z
    .record(z.string(), z.object({ url: z.string().optional(), srtUrl: z.string().optional() }))
    .nullish(),
});

/** The fresh URL, in an episode record read anew, of the subtitle file that the previous URL named. */
export function matchingSubtitleUrl(previousUrl: string, episode: unknown) {
  const { subtitleUrl, subtitles } = subtitleSources.parse(episode);
  const identity = mediaReadObjectIdentity(previousUrl);
  const match = [
    subtitleUrl,
    ...Object.values(subtitles ?? {}).flatMap(({ url, srtUrl }) => [url, srtUrl]),
  ].find((candidate) => candidate && mediaReadObjectIdentity(candidate) === identity);
  // The server has just signed it: the phone's clock, which may be wrong, has no say.
  if (!match || mediaReadUrlExpiry(match) === null) {
    throw new Error("Subtitle is no longer available");
  }
  return match;
}
