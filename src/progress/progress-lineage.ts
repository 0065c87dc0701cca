import type { MediaProgressAccount } from "./media-progress-account";
import type { MediaProgressItem } from "./media-progress-item";
import type { ReaderProgressSession } from "./progress-version";

/** Knows which position builds on which: on what version of the server's, and within which opening of a document. */
export class ProgressLineage {
  private readonly sessions = new WeakMap<MediaProgressItem, ReaderProgressSession>();

  constructor(private readonly createCheckpointId: () => string) {}

  /** Of a document's position. */
  readonly sessionOf = (item: MediaProgressItem) => this.sessions.get(item);

  join(item: MediaProgressItem, session: ReaderProgressSession) {
    this.sessions.set(item, session);
  }

  /** Known versions only move forward. */
  observeVersion({ versions }: MediaProgressAccount, key: string, version: string | null) {
    const known = versions.get(key);
    if (!known || (version && version > known)) versions.set(key, version);
  }

  /** Queues a position in place of an earlier one. */
  enqueue(account: MediaProgressAccount, key: string, item: MediaProgressItem) {
    this.rebase(account, key, item);
    this.continueRun(account.pending.get(key), item);
    account.pending.set(key, item);
  }

  /**
   * Puts a position upon the latest version that is known. Its reader may have asked the server just before an earlier
   * position of ours arrived there, or have opened an old copy.
   */
  private rebase({ versions }: MediaProgressAccount, key: string, item: MediaProgressItem) {
    const known = versions.get(key);
    const session = this.sessions.get(item);
    if (session && known && known > (session.updatedAt ?? "")) session.updatedAt = known;
    item.expectedUpdatedAt = session ? session.updatedAt : known;
  }

  /** Goes on with the checkpoint of the earlier position, unless the new one belongs to another run. */
  private continueRun(previous: MediaProgressItem | undefined, item: MediaProgressItem) {
    const session = this.sessions.get(item);
    const continued = previous?.progressCheckpoint;
    const isSameRun =
      !session ||
      (previous && this.sessions.get(previous) === session) ||
      previous?.expectedUpdatedAt === item.expectedUpdatedAt ||
      session.progressCheckpoint?.id === continued?.id;
    item.progressCheckpoint =
      continued && isSameRun
        ? { id: continued.id, sequence: continued.sequence + 1 }
        : { id: this.createCheckpointId(), sequence: 1 };
  }

  /** After a save: what builds on the saved position now replaces the server's new version. */
  advance(account: MediaProgressAccount, key: string, sent: MediaProgressItem, version: string) {
    const session = this.sessions.get(sent);
    const newer = account.pending.get(key);
    if (newer && newer !== sent) {
      const buildsOnSent = session
        ? this.sessions.get(newer) === session
        : newer.expectedUpdatedAt === sent.expectedUpdatedAt;
      if (buildsOnSent) newer.expectedUpdatedAt = version;
    }
    if (session) {
      session.updatedAt = version;
      session.progressCheckpoint = sent.progressCheckpoint;
    }
    this.observeVersion(account, key, version);
    account.saved.delete(key);
    account.saved.set(key, version);
  }

  /** After a refusal: the server may have lost the version that our last save made, and have an older one or none. */
  forgetSaved({ versions, saved }: MediaProgressAccount, key: string) {
    if (saved.delete(key)) versions.delete(key);
  }
}
