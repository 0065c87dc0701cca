import type { MediaPlayer } from "@/platform/media-player-contract";
import { throwIfAborted } from "@/server/abort";
import {
  MediaReadHttpError,
  mediaReadObjectIdentity,
  mediaReadUrlExpiry,
  mediaReadUrlIsCurrent,
} from "./media-urls";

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
};

const prefetchMs = 120_000;

const isSpareCurrent = (url: string) => mediaReadUrlExpiry(url) !== null && mediaReadUrlIsCurrent(url);

/** Keeps one episode playing for longer than its signed address lasts. */
export class MediaRenewal {
  private readonly abort = new AbortController();
  private readonly subscriptions: (() => void)[];
  private url: string;
  private spare: string | undefined;
  private request: Promise<string> | undefined;
  private recovering = false;
  /** A swap has begun and no restore has completed it yet. */
  private attempted = false;
  private prefetched = false;
  private restore: (() => void) | undefined;
  private beforeSeek: (() => void) | undefined;
  private position: number | undefined;

  constructor(private readonly options: RenewalOptions) {
    const { player, url } = options;
    this.url = url;
    this.subscriptions = [
      player.on("timeUpdate", () => this.renewBeforeExpiry()),
      player.on("statusChange", () => this.onStatus()),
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
    if (this.attempted && !this.restore) void this.swap({ forced: true });
  }

  /** True when the seek waits for a new address; `prepare` then runs right before the player moves. */
  seek(seconds: number, prepare: () => void) {
    if (this.restore) {
      this.position = seconds;
      this.beforeSeek = prepare;
      return true;
    }
    const failed = this.attempted && this.options.player.status === "error";
    const expired = (mediaReadUrlExpiry(this.url) ?? Number.POSITIVE_INFINITY) <= Date.now();
    if (!this.recovering && !failed && !expired) return false;
    this.beforeSeek = prepare;
    void this.swap({ target: seconds, forced: true });
    return true;
  }

  private renewBeforeExpiry() {
    if (this.prefetched || !this.options.player.playing) return;
    const expiry = mediaReadUrlExpiry(this.url);
    if (expiry === null || expiry - Date.now() >= prefetchMs) return;
    this.prefetched = true;
    // Without a spare the player still has its address, and asks again when that fails.
    this.renew().catch(() => {});
  }

  private onStatus() {
    const { status } = this.options.player;
    if (status === "readyToPlay") this.finishRecovery();
    if (status !== "error") return;
    this.restore = undefined;
    void this.swap({});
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

  /** Goes on from a fresh address, at the same place or at the target, as fast as before, playing or not. */
  private async swap({ target, forced = false }: { target?: number; forced?: boolean }) {
    if (target !== undefined) this.position = target;
    const { signal } = this.abort;
    if (signal.aborted || this.recovering || (this.attempted && !forced)) return;
    const { player, replace } = this.options;
    const { currentTime, playing, playbackRate } = player;
    this.recovering = true;
    this.attempted = true;
    try {
      const url = await this.renew();
      throwIfAborted(signal);
      if (url === this.spare) this.spare = undefined;
      if (url === this.url) throw new Error("Media URL did not change");
      this.restore = () => {
        this.beforeSeek?.();
        this.beforeSeek = undefined;
        player.currentTime = this.position ?? currentTime;
        this.position = undefined;
        player.playbackRate = playbackRate;
        if (playing) player.play();
        else player.pause();
      };
      await replace(url);
      throwIfAborted(signal);
      this.url = url;
      this.prefetched = false;
      if (player.status === "readyToPlay") this.finishRecovery();
    } catch {
      // The player keeps its source and state. A seek or a fresh record of the episode tries again.
      this.restore = undefined;
    } finally {
      this.recovering = false;
    }
  }

  private finishRecovery() {
    const { restore } = this;
    if (this.abort.signal.aborted || !restore) return;
    this.restore = undefined;
    this.attempted = false;
    restore();
  }
}
