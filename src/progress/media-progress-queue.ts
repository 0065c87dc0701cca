import { randomUUID } from "@/platform/random-uuid";
import { throwIfAborted } from "@/platform/signals";
import { StoredEntry } from "@/platform/stored-entry";
import { type MediaProgressAccount, newProgressAccount } from "./media-progress-account";
import {
  type DocumentProgressItem,
  type EpisodeProgressItem,
  type MediaProgressItem,
  progressCheckpointSchema,
  progressKey,
} from "./media-progress-item";
import { ProgressLineage } from "./progress-lineage";
import { progressVersion, type ReaderProgressSession } from "./progress-version";
import { markReaderConflict } from "./reader-conflicts";
import { parseStoredProgress, type StoredProgress, storedVersions } from "./stored-progress";

type ProgressStorage = {
  read: (key: string) => Promise<string | null | undefined>;
  write: (key: string, text: string) => Promise<void>;
};

type ServerVersion = string | Date | null | undefined;

type KeepSaved = (ownerId: string, item: MediaProgressItem, updatedAt: string) => Promise<unknown>;

/** Completes with the server's new version, or with nothing when the position was dropped. */
export type SendProgress = (item: MediaProgressItem) => Promise<ServerVersion>;

const positionsKey = (ownerId: string) => `brimvex.media-progress.v1:${ownerId}`;
/** The versions that earlier positions made. */
const versionsKey = (ownerId: string) => `brimvex.media-progress-versions.v1:${ownerId}`;

const baseOf = (item: MediaProgressItem) => item.expectedUpdatedAt ?? null;

async function settled(work: Promise<unknown> | undefined) {
  await work?.catch(() => {});
}

/**
 * Keeps the latest position of each episode and document, for each account, until the server has it.
 *
 * Item records are shared with their callers and told apart by identity: a newer position takes the key of an older
 * one, and what is still going on with the older record must not touch the newer.
 */
export class MediaProgressQueue {
  private readonly accounts = new Map<string, MediaProgressAccount>();
  private readonly persisted = new WeakSet<MediaProgressItem>();
  private readonly saved = new WeakSet<MediaProgressItem>();
  private readonly lineage: ProgressLineage;
  private readonly keepers = new Set<KeepSaved>();
  /** The ids of the checkpoints that were sent since the start. */
  private readonly sentRuns = new Set<string | undefined>();

  constructor(
    private readonly storage: ProgressStorage,
    createCheckpointId: () => string = randomUUID,
  ) {
    this.lineage = new ProgressLineage(createCheckpointId);
  }

  /** Hands over each position that the server took, with the version that it made, before the queue forgets it. */
  onSaved(keep: KeepSaved) {
    this.keepers.add(keep);
  }

  private account(ownerId: string): MediaProgressAccount {
    const known = this.accounts.get(ownerId);
    if (known) return known;
    const entry = new StoredEntry(
      async () =>
        parseStoredProgress(
          await this.storage.read(positionsKey(ownerId)),
          await this.storage.read(versionsKey(ownerId)),
        ),
      (stored) => this.restore(account, stored),
    );
    const account = newProgressAccount(ownerId, entry);
    this.accounts.set(ownerId, account);
    return account;
  }

  /** False while the store cannot be read. The account then works from memory, but neither writes nor sends. */
  private async load(account: MediaProgressAccount) {
    try {
      await account.entry.load();
      return true;
    } catch (error) {
      console.warn("Could not load pending media progress", error);
      return false;
    }
  }

  private restore(account: MediaProgressAccount, { items, saved }: StoredProgress) {
    const recordedMeanwhile = [...account.pending];
    account.pending.clear();
    for (const [key, version] of saved) {
      account.saved.set(key, version);
      this.lineage.observeVersion(account, key, version);
    }
    for (const item of items) {
      const key = progressKey(item);
      const version = saved.get(key);
      // A crash between the two writes has left it on the version before.
      if (version && version > (baseOf(item) ?? "")) item.expectedUpdatedAt = version;
      this.persisted.add(item);
      if (item.kind === "document") {
        const { progressCheckpoint } = item;
        this.lineage.join(item, { updatedAt: baseOf(item), progressCheckpoint });
      }
      if (!account.pending.has(key)) account.pending.set(key, item);
    }
    for (const [key, item] of recordedMeanwhile) this.lineage.enqueue(account, key, item);
  }

  async latest(ownerId: string, kind: MediaProgressItem["kind"], id: string) {
    const account = this.account(ownerId);
    await this.load(account);
    return account.pending.get(`${kind}:${id}`);
  }

  /** For an account that no longer exists. */
  async forget(ownerId: string) {
    const account = this.account(ownerId);
    await this.load(account);
    account.pending.clear();
    account.saved.clear();
    await this.persist(account);
  }

  isPersisted(item: MediaProgressItem) {
    return this.persisted.has(item);
  }

  /** Whether the server has taken this very position. */
  isSaved(item: MediaProgressItem) {
    return this.saved.has(item);
  }

  readerSessionFor(item: MediaProgressItem) {
    const session = this.lineage.sessionOf(item);
    return session?.conflicted ? undefined : session;
  }

  /** False while all that is known of an episode is the version at which the server refused a position. */
  canRecordEpisode(ownerId: string, episodeId: string, version: string | null) {
    const { versions, rejectedEpisodeVersions } = this.account(ownerId);
    const key = `episode:${episodeId}`;
    if (!rejectedEpisodeVersions.has(key)) return true;
    const known = versions.get(key) ?? null;
    const effective = version && (!known || version > known) ? version : known;
    return effective !== rejectedEpisodeVersions.get(key);
  }

  /** Whether a position that the server has of an episode came from this device, also when its answer was lost. */
  isOwnEpisodeProgress(ownerId: string, episodeId: string, version: string, checkpoint: unknown) {
    const known = this.account(ownerId).versions.get(`episode:${episodeId}`);
    const id = progressCheckpointSchema.safeParse(checkpoint).data?.id;
    return (id !== undefined && this.sentRuns.has(id)) || Boolean(known && version <= known);
  }

  /** Queues a position of an episode, with the server version that its player started from. */
  async recordEpisode(ownerId: string, item: EpisodeProgressItem, version: string | null) {
    const account = this.account(ownerId);
    await this.load(account);
    if (!this.canRecordEpisode(ownerId, item.episodeId, version)) return;
    const key = progressKey(item);
    this.lineage.observeVersion(account, key, version);
    this.lineage.enqueue(account, key, item);
    await this.persist(account);
  }

  /** Queues a position of a document, with the session of its reader. */
  async recordDocument(ownerId: string, item: DocumentProgressItem, session: ReaderProgressSession) {
    const account = this.account(ownerId);
    await this.load(account);
    if (session.conflicted) return;
    this.lineage.join(item, session);
    this.lineage.enqueue(account, progressKey(item), item);
    await this.persist(account);
  }

  discardConflictingEpisode(ownerId: string, item: MediaProgressItem) {
    const account = this.account(ownerId);
    const key = progressKey(item);
    const queued = account.pending.get(key);
    account.rejectedEpisodeVersions.set(key, baseOf(item));
    // The server may have lost that save. `versions` stays: until the next start it tells what was refused.
    account.saved.delete(key);
    if (queued && baseOf(queued) === baseOf(item)) account.pending.delete(key);
  }

  discardConflictingDocument(ownerId: string, item: MediaProgressItem) {
    const account = this.account(ownerId);
    const { pending } = account;
    const key = progressKey(item);
    const session = this.readerSessionFor(item);
    if (!session) return;
    this.lineage.forgetSaved(account, key);
    const queued = pending.get(key);
    if (queued && this.lineage.sessionOf(queued) === session) pending.delete(key);
    markReaderConflict(session);
  }

  private async noteSaved(
    account: MediaProgressAccount,
    key: string,
    sent: MediaProgressItem,
    updatedAt: NonNullable<ServerVersion>,
  ) {
    const version = progressVersion(updatedAt);
    if (!version) throw new Error("The server gave no valid progress version");
    this.saved.add(sent);
    this.lineage.advance(account, key, sent, version);
    await Promise.allSettled([...this.keepers].map((keep) => keep(account.ownerId, sent, version)));
  }

  /** Sends all that waits, one item at a time. A pass already under way is joined. */
  flush(ownerId: string, signal: AbortSignal, send: SendProgress): Promise<void> {
    const account = this.account(ownerId);
    account.saving ??= this.sendPending(account, signal, send).finally(() => {
      account.saving = null;
    });
    return account.saving;
  }

  private async sendPending(account: MediaProgressAccount, signal: AbortSignal, send: SendProgress) {
    // The store may hold a run whose last answer was lost. Sending past it would conflict with ourselves.
    if (!(await this.load(account))) return;
    // After a failed write the store is still behind.
    if (account.entry.isBehind) await settled(this.persist(account));
    const { pending, readerWrites } = account;
    const failed = new Set<string>();
    while (!signal.aborted) {
      const next = [...pending].find(([key]) => !failed.has(key) && !readerWrites.has(key));
      if (!next) return;
      const [key, item] = next;
      await account.entry.written();
      // Were it sent and then forgotten in a crash, the next position would take its number and pass for a repeat.
      if (!this.isPersisted(item)) await settled(this.persist(account));
      if (signal.aborted) return;
      if (readerWrites.has(key) || pending.get(key) !== item) continue;

      try {
        this.sentRuns.add(item.progressCheckpoint?.id);
        const sending = send(item);
        account.inFlight = { key, send: sending };
        const updatedAt = await sending;
        if (updatedAt) await this.noteSaved(account, key, item, updatedAt);
      } catch {
        failed.add(key);
        continue;
      } finally {
        account.inFlight = null;
      }
      if (pending.get(key) === item) pending.delete(key);
      await settled(this.persist(account));
    }
  }

  /**
   * Runs a reader's own save of a position in order with the queue. Completes with nothing when the staged item was
   * replaced before its turn.
   */
  async saveReaderPosition<Saved extends { updatedAt?: ServerVersion } | null | undefined>(
    ownerId: string,
    documentId: string,
    save: () => Promise<Saved>,
    staged?: MediaProgressItem,
    signal?: AbortSignal,
  ): Promise<Saved | undefined> {
    const account = this.account(ownerId);
    const key = `document:${documentId}`;
    const earlier = account.readerWrites.get(key);
    const running = this.saveInTurn(account, key, earlier, save, staged, signal);
    account.readerWrites.set(key, running);
    try {
      return await running;
    } finally {
      if (account.readerWrites.get(key) === running) account.readerWrites.delete(key);
    }
  }

  private async saveInTurn<Saved extends { updatedAt?: ServerVersion } | null | undefined>(
    account: MediaProgressAccount,
    key: string,
    earlier: Promise<unknown> | undefined,
    save: () => Promise<Saved>,
    staged: MediaProgressItem | undefined,
    signal: AbortSignal | undefined,
  ) {
    if (!(await this.load(account))) throw new Error("Pending media progress cannot be read");
    const replaced = staged ?? account.pending.get(key);
    await settled(earlier);
    if (account.inFlight?.key === key) await settled(account.inFlight.send);
    await account.entry.written();

    const isOvertaken = () => staged !== undefined && account.pending.get(key) !== staged;
    if (isOvertaken()) return undefined;
    if (staged && !this.isPersisted(staged)) {
      await settled(this.persist(account));
      if (isOvertaken()) return undefined;
    }
    throwIfAborted(signal);
    const saved = await save();
    if (staged && saved?.updatedAt) await this.noteSaved(account, key, staged, saved.updatedAt);
    if (replaced && account.pending.get(key) === replaced) account.pending.delete(key);
    void settled(this.persist(account));
    return saved;
  }

  /** Stores the queue as it is when the write's turn comes. */
  private async persist(account: MediaProgressAccount) {
    try {
      await account.entry.write(async () => {
        const items = [...account.pending.values()];
        const positions = JSON.stringify(items);
        // In this order a crash between the two leaves a position that is sent again, and none is forgotten.
        await this.storage.write(versionsKey(account.ownerId), storedVersions(account.saved));
        await this.storage.write(positionsKey(account.ownerId), positions);
        for (const item of items) this.persisted.add(item);
      });
    } catch (error) {
      console.warn("Could not persist pending media progress", error);
      throw error;
    }
  }
}
