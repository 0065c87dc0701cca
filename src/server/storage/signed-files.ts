import { throwIfAborted, waitWithSignal } from "@/platform/signals";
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

type SignedFilesOptions<Addresses> = {
  /** When the addresses end, where their signature itself does not tell; in epoch milliseconds. */
  endsAt?: (addresses: Addresses) => number;
  /** Gives fresh ones of the same files. */
  renew?: () => Promise<Addresses>;
  fetcher?: (url: string, options: RequestInit) => Promise<Response>;
};

/** Downloads files whose signed addresses end after a while. They are renewed once, for all who wait. */
export class SignedFiles<Addresses> {
  private renewal: Promise<void> | undefined;
  private trustsClock = true;

  constructor(
    private current: Addresses,
    private readonly options: SignedFilesOptions<Addresses>,
  ) {}

  /** The response is what the storage says to a fresh address, a refusal included. */
  async fetch(find: (addresses: Addresses) => string, options: RequestInit = {}): Promise<Response> {
    const signal = options.signal ?? undefined;
    throwIfAborted(signal);
    if (!this.options.renew) return this.request(find, options);
    if (this.readsAsSpent(find)) {
      await this.renew(signal);
      // The server has just signed it, so it is the phone's clock that is wrong. From now on the storage alone decides.
      if (this.readsAsSpent(find)) this.trustsClock = false;
      return this.request(find, options);
    }
    const used = this.current;
    try {
      const response = await this.request(find, options);
      if (response.status !== 401 && response.status !== 403) return response;
      // An unread body keeps its connection busy. Not awaited: its failure concerns nobody.
      response.body?.cancel().catch(() => {});
    } catch (error) {
      throwIfAborted(signal);
      // Browsers report a refusal without CORS headers as a network failure.
      if (!isNetworkFailure(error, signal)) throw error;
    }
    if (this.current === used) await this.renew(signal);
    return this.request(find, options);
  }

  private readsAsSpent(find: (addresses: Addresses) => string) {
    const { endsAt } = this.options;
    if (!this.trustsClock) return false;
    return endsAt
      ? endsAt(this.current) <= Date.now() + expiryMarginMs
      : !mediaReadUrlIsCurrent(find(this.current));
  }

  /** Belongs to all who wait, not to the one who asked first: that one may give up. */
  private renew(signal?: AbortSignal) {
    this.renewal ??= this.readAddresses().finally(() => {
      this.renewal = undefined;
    });
    return waitWithSignal(this.renewal, signal);
  }

  private async readAddresses() {
    if (this.options.renew) this.current = await this.options.renew();
  }

  private async request(find: (addresses: Addresses) => string, options: RequestInit) {
    throwIfAborted(options.signal);
    const { fetcher = fetch } = this.options;
    // The signature is the permission: an object store must never see the learner's session.
    return fetcher(find(this.current), { ...options, credentials: "omit" });
  }
}

/** GETs a URL; an expired or refused signed one is renewed once. */
export function fetchRenewableMedia(url: string, renew?: () => Promise<string>, signal?: AbortSignal) {
  const isSigned = mediaReadUrlExpiry(url) !== null;
  const files = new SignedFiles(url, { renew: isSigned ? renew : undefined });
  return files.fetch((address) => address, { signal });
}
