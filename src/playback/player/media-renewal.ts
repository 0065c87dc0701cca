import type { MediaPlayer } from "@/platform/media-player-contract";
import { throwIfAborted } from "@/platform/signals";
import { MediaReadHttpError } from "@/server/storage/media-read-urls";
import {
  freshMediaUrlExpiry,
  mediaReadObjectIdentity,
  mediaReadUrlExpiry,
  mediaReadUrlIsCurrent,
} from "@/server/storage/signed-files";

export type MediaAccess = {
  /** Fresh addresses of the episode's media, whichever they are. */
  readUrls: (episodeId: string, signal: AbortSignal) => Promise<(string | null)[]>;
  isUnavailable: (episodeId: string, signal: AbortSignal) => Promise<boolean>;
};

type RenewalOptions = {
  player: MediaPlayer;
  episodeId: string;
  url: string;
  access: MediaAccess;
  /** Puts another address of the same media into the player. */
  replace: (url: string) => Promise<void>;
  onUnavailable: () => void;
  /** The media cannot be loaded for now. The learner or a fresh record tries again. */
  onFailed: () => void;
};

const prefetchMs = 120_000;

const isSpareCurrent = (url: string) => mediaReadUrlExpiry(url) !== null && mediaReadUrlIsCurrent(url);

/** Keeps one episode playing for longer than its signed address lasts. */
export class MediaRenewal {
  private readonly abort = new AbortController();
  private readonly subscriptions: (() => void)[];
  private url: string;
  private expiry: number | null;
  private spare: string | undefined;
  private request: Promise<string> | undefined;
  private recovering = false;
  /** The last exchange has failed or still runs: only the learner or a fresh record tries again. */
  private attempted = false;
  private prefetched = false;

  constructor(private readonly options: RenewalOptions) {
    const { player, url } = options;
    this.url = url;
    this.expiry = mediaReadUrlExpiry(url);
    this.subscriptions = [
      player.on("timeUpdate", () => this.renewBeforeExpiry()),
      player.on("statusChange", () => {
        if (player.status === "error") void this.swap();
      }),
      player.on("playingChange", () => {
        if (player.playing && player.status === "error") void this.swap({ forced: true });
      }),
    ];
  }

  stop() {
    this.abort.abort();
    for (const unsubscribe of this.subscriptions) unsubscribe();
  }

  /** Takes the address that a fresh record of the same episode brought along. */
  offer(url: string) {
    const isSameObject = mediaReadObjectIdentity(url) === mediaReadObjectIdentity(this.url);
    if (url === this.url || !isSameObject || !isSpareCurrent(url)) return;
    this.spare = url;
    if (this.attempted) void this.swap({ forced: true });
  }

  /** For after a seek: it asks for media that an address which has ended or failed will not give. */
  exchangeSpentAddress() {
    const isOver = this.expiry !== null && this.expiry <= Date.now();
    if (isOver || this.options.player.status === "error") void this.swap({ forced: true });
  }

  readonly retry = () => void this.swap({ forced: true });

  private renewBeforeExpiry() {
    if (this.prefetched || !this.options.player.playing) return;
    if (this.expiry === null || this.expiry - Date.now() >= prefetchMs) return;
    this.prefetched = true;
    // Without a spare the player still has its address, and asks again when that fails.
    this.renew().catch(() => {});
  }

  private async renew() {
    if (this.spare && isSpareCurrent(this.spare)) return this.spare;
    this.request ??= this.requestUrl().finally(() => {
      this.request = undefined;
    });
    return this.request;
  }

  private async requestUrl() {
    const { episodeId, access, onUnavailable } = this.options;
    const { signal } = this.abort;
    try {
      const urls = await access.readUrls(episodeId, signal);
      throwIfAborted(signal);
      const identity = mediaReadObjectIdentity(this.url);
      const fresh = urls.find((url) => url && mediaReadObjectIdentity(url) === identity);
      if (fresh) {
        this.spare = fresh;
        return fresh;
      }
      if ((await access.isUnavailable(episodeId, signal)) && !signal.aborted) onUnavailable();
    } catch (error) {
      const refused = error instanceof MediaReadHttpError && [401, 403].includes(error.status);
      if (refused && !signal.aborted) onUnavailable();
      throw error;
    }
    throw new Error("Media is no longer available");
  }

  /** Goes on from a fresh address, at the place where the player then is or is meant to be. */
  private async swap({ forced = false } = {}) {
    const { signal } = this.abort;
    if (signal.aborted || this.recovering) return;
    const { player, replace } = this.options;
    if (this.attempted && !forced) return this.giveUp();
    this.recovering = true;
    this.attempted = true;
    try {
      const url = await this.renew();
      throwIfAborted(signal);
      if (url === this.spare) this.spare = undefined;
      // Addresses signed within one second are the same. A learner who tries again may still be lucky.
      if (url === this.url && !forced) throw new Error("Media URL did not change");
      this.url = url;
      this.expiry = freshMediaUrlExpiry(url);
      this.prefetched = false;
      const { currentTime } = player;
      const loaded = replace(url);
      player.currentTime = currentTime;
      await loaded;
      this.attempted = false;
    } catch {
      // The player keeps its source, which may still be of use.
      if (!signal.aborted) this.giveUp();
    } finally {
      this.recovering = false;
    }
  }

  private giveUp() {
    if (this.options.player.status === "error") this.options.onFailed();
  }
}
