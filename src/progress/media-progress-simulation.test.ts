/*
 * Plays random sequences of actions against the real queue and sync, with a simulated device below
 * them and an in-memory server that judges each save with `weighProgress`. Positions flow from
 * players and readers through `MediaProgressSync` into the queue's store and on to `serve`;
 * high-water marks of serials note how far each item got on that way. `step` makes one move,
 * restarts a killed app and compares the marks with store and server. `finish` then calms the
 * device and expects both owners' queues to drain. Broken promises are gathered in `violations`
 * and not thrown, because an error thrown inside a save would look like a failed request.
 */
import { QueryClient } from "@tanstack/react-query";
import {
  nextProgressVersion,
  progressConflictMessage,
  type SavedProgress,
  weighProgress,
} from "../../local-server/rules/weigh-progress";
import { type DocumentProgressItem, type MediaProgressItem, progressKey } from "./media-progress-item";
import { MediaProgressQueue } from "./media-progress-queue";
import { MediaProgressSync, type ProgressConnection } from "./media-progress-sync";
import type { ReaderProgressSession } from "./progress-version";
import { playSimulations, quiet, type SeededRandom, SimulatedDevice } from "./simulated-device";
import { parseStoredProgress } from "./stored-progress";

const owners = ["ann", "ben"];
const episodes = ["pilot", "finale"];
const books = ["novel", "guide"];

/**
 * `saves` keeps the history of an item with the origin of each save, so that a conflict can be put
 * down to the phone or to the tablet.
 */
type ServerRecord = SavedProgress & { serial: number; saves: { updatedAt: string; fromPhone: boolean }[] };

/** Every position carries a serial number in its offset, so that it can be recognised wherever it turns up. */
const serialOf = (item: MediaProgressItem) =>
  (item.kind === "episode" ? item.positionMs : item.sectionOffset) ?? 0;

/**
 * The sync takes an error for a refusal only if both message and code match; otherwise the
 * position stays queued and is sent again.
 */
const conflict = () => Object.assign(new Error(progressConflictMessage), { data: { code: "CONFLICT" } });

/**
 * The server, the device, the session and the marks outlive a restart of the app; queue, sync,
 * players and readers do not.
 */
class ProgressSimulation {
  readonly device: SimulatedDevice;
  readonly server = new Map<string, ServerRecord>();
  /** For each owner and item: the version that a copy on the phone was saved with. */
  private readonly copies = new Map<string, string | null>();
  readonly violations: string[] = [];
  private serial = 0;
  /**
   * The reference for the account check in `serve`. Serial 0, used for the tablet, is never
   * entered here.
   */
  private readonly ownerOfSerial = new Map<number, string>();
  /** For each owner and item: the newest position taken, stored for certain, saved and refused. */
  private readonly taken = new Map<string, number>();
  private readonly confirmed = new Map<string, number>();
  private readonly saved = new Map<string, number>();
  private readonly refused = new Map<string, number>();

  /** The account whose cookie the phone holds. */
  private session: string | null = "ann";
  /**
   * These three are set by `startApp`, which the constructor calls, and replaced at each restart.
   */
  private queue!: MediaProgressQueue;
  private sync!: MediaProgressSync;
  private connection!: ProgressConnection;
  private stopSync: (() => void) | null = null;
  private appStateListeners = new Set<() => void>();
  private players: { owner: string; episodeId: string; version: string | null }[] = [];
  private readers: { owner: string; documentId: string; session: ReaderProgressSession }[] = [];

  constructor(private readonly random: SeededRandom) {
    // A fixed start keeps versions made from `Date.now()` the same whenever a seed is played
    // again.
    jest.setSystemTime(Date.UTC(2026, 0, 1));
    this.device = new SimulatedDevice(this.random);
    this.startApp();
  }

  /**
   * Builds a new queue and sync over the same device. Open players and readers, listeners and
   * timers go, as they would with the process, while what the device has stored is there for the
   * new queue to load.
   */
  private startApp() {
    // Must be read before the timers are cleared; otherwise a restart would take the server's time
    // back to an earlier moment.
    const now = Date.now();
    jest.clearAllTimers(); // This sets the clock back as well.
    jest.setSystemTime(now);
    const { random } = this;
    const app = this.device.startApp();
    this.players = [];
    this.readers = [];
    this.appStateListeners.clear();
    // Items are made here without a checkpoint, so one that has it after recording was taken by
    // the queue. A position that the queue ignored promises nothing and must not count as
    // confirmed.
    const confirm = (ownerId: string, item: MediaProgressItem) => {
      const wasTaken = item.progressCheckpoint !== undefined;
      if (wasTaken) raise(this.confirmed, `${ownerId} ${progressKey(item)}`, serialOf(item));
    };
    // Waiting for `super` first means that a rejected write never reaches `confirm`: only a
    // resolved promise obliges the queue to keep the position.
    this.queue = new (class extends MediaProgressQueue {
      override async recordEpisode(...taken: Parameters<MediaProgressQueue["recordEpisode"]>) {
        await super.recordEpisode(...taken);
        confirm(taken[0], taken[1]);
      }
      override async recordDocument(...taken: Parameters<MediaProgressQueue["recordDocument"]>) {
        await super.recordDocument(...taken);
        confirm(taken[0], taken[1]);
      }
    })(app, () => random.uuid());
    const save = async (item: MediaProgressItem, headers: Record<string, string>, signal?: AbortSignal) => {
      // The server gets the position as it was when sent, whatever happens to the queue's own
      // object while the request is under way.
      const copy = structuredClone(item);
      try {
        return await app.request(() => this.serve(headers.cookie, copy), signal);
      } catch (error) {
        // From here on the phone may drop what it recorded on top of the refused position.
        const key = `${this.ownerOfSerial.get(serialOf(item))} ${progressKey(item)}`;
        // Only an answer of the server carries `data`; a failure without it leaves the mark alone.
        // The mark rises to the newest position taken: if 7 is refused when 9 has been taken
        // already, 8 and 9 may go as well.
        if (error instanceof Error && "data" in error) raise(this.refused, key, this.taken.get(key) ?? 0);
        throw error;
      }
    };
    this.connection = {
      // Without a session there is no cookie, so `sessionUserId` yields undefined, which matches
      // no owner, and the sender gives up before it saves.
      headers: async () => (this.session ? { cookie: this.session } : ({} as Record<string, string>)),
      sessionUserId: (headers, signal) => app.request(() => headers.cookie, signal),
      saveEpisode: save,
      saveDocument: save,
    };
    this.sync = new MediaProgressSync({
      queue: this.queue,
      queryClient: new QueryClient(),
      connection: this.connection,
      isAuthenticated: () => this.session !== null,
      appState: {
        isActive: () => true,
        // The listeners are kept outside the sync so that `act` can report a change of app state
        // at any moment.
        subscribe: (listener) => {
          this.appStateListeners.add(listener);
          return () => void this.appStateListeners.delete(listener);
        },
      },
    });
    this.startSync();
  }

  /**
   * Stops the earlier sync first, which after a restart is that of the killed app. A change of
   * `session` does not call this by itself, so a sync for ann may go on running while the phone
   * holds ben's cookie; `serve` watches for just that.
   */
  private startSync() {
    this.stopSync?.();
    this.stopSync = this.session ? this.sync.start(this.session) : null;
  }

  /** The server, and the first of the promises: it never takes a position under another account. */
  private serve(cookie: string | undefined, item: MediaProgressItem) {
    const owner = cookie ?? "nobody";
    const serial = serialOf(item);
    // A request without a cookie counts as "nobody", who owns no serial, and so is a violation
    // too.
    if (this.ownerOfSerial.get(serial) !== owner) {
      this.violations.push(`position ${serial} was sent as ${owner}'s`);
    }
    return this.store(owner, progressKey(item), serial, item, true);
  }

  /**
   * The one way into the server's records, for phone and tablet alike. A conflict throws, a repeat
   * returns the record as it is, and anything else becomes a new version at the end of `saves`.
   */
  private store(
    owner: string,
    itemKey: string,
    serial: number,
    claim: Pick<MediaProgressItem, "expectedUpdatedAt" | "progressCheckpoint">,
    fromPhone: boolean,
  ) {
    const key = `${owner} ${itemKey}`;
    const record = this.server.get(key);
    const verdict = weighProgress(record, claim);
    if (verdict === "conflict") {
      // The saves that the claim did not know of. Versions are compared as text, and a claim
      // without a version counts as knowing none of them.
      const since = record?.saves.filter((save) => save.updatedAt > (claim.expectedUpdatedAt ?? "")) ?? [];
      // A leftover of a crash may come again after newer positions; it is dropped without harm.
      const isLeftover = serial <= (this.saved.get(key) ?? 0);
      // A tablet's save among them explains the conflict. If only the phone's own saves are there,
      // or none at all, the queue failed to keep up with its own versions. `every` is true for an
      // empty list, which covers the latter.
      if (!isLeftover && since.every((save) => save.fromPhone)) {
        this.violations.push(`position ${serial} of ${key} conflicts with the phone's own save`);
      }
      throw conflict();
    }
    // A position that arrives twice gets the version it already has; a second version would make
    // the phone's next claim look outdated.
    if (verdict === "repeat" && record) return record;
    if (fromPhone && serial < (this.saved.get(key) ?? 0)) {
      this.violations.push(`position ${serial} of ${key} replaced a newer one`);
    }
    const updatedAt = nextProgressVersion(record, Date.now());
    const next = {
      updatedAt,
      progressCheckpoint: claim.progressCheckpoint,
      serial,
      saves: [...(record?.saves ?? []), { updatedAt, fromPhone }],
    };
    this.server.set(key, next);
    if (fromPhone) raise(this.saved, key, serial);
    return next;
  }

  /**
   * Serials rise across owners and items, so of two positions the one with the larger serial is
   * newer. The first is 1, which leaves 0 to the tablet.
   */
  private nextSerial(key: string, owner: string) {
    this.serial++;
    this.ownerOfSerial.set(this.serial, owner);
    this.taken.set(key, this.serial);
    return this.serial;
  }

  private play() {
    if (this.players.length === 0) return;
    // The player may belong to an account that has signed out since, and it keeps the version it
    // was opened with.
    const { owner, episodeId, version } = this.random.pick(this.players);
    const positionMs = this.nextSerial(`${owner} episode:${episodeId}`, owner);
    // The remainder keeps the percent within 0 to 100: serial 205 gives 3.
    const item = { kind: "episode", episodeId, positionMs, progressPercent: positionMs % 101 } as const;
    this.sync.recordMediaProgress(owner, item, version);
  }

  /**
   * Covers both ways of a reader: leaving the save to the queue, or staging the position and
   * sending it itself. If another account is signed in, a staged position just stays in the queue.
   */
  private read(savesItself: boolean) {
    if (this.readers.length === 0) return;
    const { owner, documentId, session } = this.random.pick(this.readers);
    const item: DocumentProgressItem = {
      kind: "document",
      documentId,
      percent: 1,
      sectionOffset: this.nextSerial(`${owner} document:${documentId}`, owner),
    };
    if (!savesItself) return this.sync.recordMediaProgress(owner, item, session);
    if (!this.sync.stageReaderPosition(owner, item, session)) return;
    // Taken now and used in the later request, so that a change of account in between cannot put
    // this position under another cookie.
    const cookie = this.session;
    if (cookie !== owner) return;
    const save = () => this.connection.saveDocument(item, { cookie }, new AbortController().signal);
    // A failed save is an ordinary event here; whether it cost a position is for
    // `checkNothingIsLost` to say.
    this.sync.saveStagedReaderPosition(owner, documentId, save, item).catch(() => {});
  }

  /** Opens an item as the server has it now, or from a copy that knows nothing of what came after it. */
  private async open() {
    const owner = this.session;
    if (!owner) return;
    const { players, queue, copies } = this;
    const recordOf = (key: string) => {
      const record = this.server.get(key);
      // Filled at the first opening and never renewed, so a copy's version grows older as the
      // server moves on.
      if (!copies.has(key)) copies.set(key, record?.updatedAt ?? null);
      if (this.random.chance(0.5)) return { updatedAt: copies.get(key) ?? null };
      return { updatedAt: record?.updatedAt ?? null, progressCheckpoint: record?.progressCheckpoint };
    };
    if (this.random.chance(0.5)) {
      const episodeId = this.random.pick(episodes);
      // Players pile up until the app restarts, so two of them may report the same episode from
      // different versions.
      players.push({ owner, episodeId, version: recordOf(`${owner} episode:${episodeId}`).updatedAt });
      return;
    }
    const documentId = this.random.pick(books);
    const pending = await queue.latest(owner, "document", documentId);
    const resumed = pending && queue.readerSessionFor(pending);
    // A position still waiting in the queue takes precedence: its reader goes on with that
    // position's session and not with the server's record.
    const session = resumed ?? recordOf(`${owner} document:${documentId}`);
    // One reader is open at a time; what an earlier one left in the queue goes on by itself.
    this.readers = [{ owner, documentId, session }];
  }

  /**
   * Claims with the server's current version and a new checkpoint id, as an up-to-date second
   * device would. What the phone sends afterwards from an older version may then rightly be
   * refused.
   */
  private saveOnTablet() {
    const owner = this.random.pick(owners);
    const key = this.random.pick([
      ...episodes.map((id) => `episode:${id}`),
      ...books.map((id) => `document:${id}`),
    ]);
    const expectedUpdatedAt = this.server.get(`${owner} ${key}`)?.updatedAt;
    const progressCheckpoint = { id: this.random.uuid(), sequence: 1 };
    this.store(owner, key, 0, { expectedUpdatedAt, progressCheckpoint }, false);
  }

  /**
   * One roll chooses the move, and each limit includes those before it: 0.6 is past 0.55 and below
   * 0.7, so it plays. More than half of the rolls let the device go on with its pending work.
   */
  private act() {
    const dice = this.random.next();
    if (dice < 0.55) this.device.proceed();
    else if (dice < 0.7) this.play();
    else if (dice < 0.8) this.read(false);
    else if (dice < 0.84) this.read(true);
    else if (dice < 0.89) void this.open();
    else if (dice < 0.91) this.saveOnTablet();
    else if (dice < 0.93) this.session = this.random.pick([...owners, null]);
    else if (dice < 0.95) this.startSync();
    else if (dice < 0.97) for (const listener of this.appStateListeners) listener();
    else if (dice < 0.995) jest.advanceTimersByTime(this.random.below(15_000));
    else this.device.killApp();
  }

  /**
   * The check follows each single move, so a loss is reported at the move that caused it, and
   * after the restart, when only the store can still vouch for a position.
   */
  async step() {
    this.act();
    await quiet();
    if (!this.device.isAppRunning) this.startApp();
    this.checkNothingIsLost();
  }

  /**
   * Reads the device's store and not the queue's memory, which a crash would take away.
   */
  private storedOf(owner: string) {
    return parseStoredProgress(this.device.store.get(`brimvex.media-progress.v1:${owner}`)).items;
  }

  /** What the learner was promised must be in the store or at the server, at any moment. */
  private checkNothingIsLost() {
    for (const [key, serial] of this.confirmed) {
      // Saved or refused up to this serial, the position no longer needs a place on the phone.
      if (Math.max(this.saved.get(key) ?? 0, this.refused.get(key) ?? 0) >= serial) continue;
      const [owner = "", itemKey] = key.split(" ");
      // A newer position stands for the older ones: with 12 confirmed and 9 saved, a stored 14 is
      // enough, a stored 11 is not.
      if (this.storedOf(owner).some((item) => progressKey(item) === itemKey && serialOf(item) >= serial))
        continue;
      this.violations.push(`position ${serial} of ${key} is lost`);
    }
  }

  /** With the weather calm, every account's positions reach the server. */
  async finish() {
    this.device.isCalm = true;
    // One account after the other, because a queue is sent only under its owner's session.
    for (const owner of owners) {
      this.session = owner;
      this.startSync();
      for (let round = 0; round < 5; round++) {
        while (this.device.isBusy) {
          this.device.proceed();
          await quiet();
        }
        // Fires the flush interval, so that what is left after one round is tried again in the
        // next.
        jest.advanceTimersByTime(10_000);
        await quiet();
      }
      this.checkNothingIsLost();
      const left = this.storedOf(owner);
      if (left.length > 0) this.violations.push(`${owner}'s queue is not empty: ${JSON.stringify(left)}`);
    }
  }
}

/**
 * Marks only rise; a late answer for an older position cannot lower them.
 */
function raise(marks: Map<string, number>, key: string, serial: number) {
  marks.set(key, Math.max(serial, marks.get(key) ?? 0));
}

beforeEach(() => {
  // Timers and clock stand still until a move advances them, while these three stay real and let
  // waiting code go on. The constructor sets the system time, so the fake clock must be in place
  // before a simulation is made.
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  jest.spyOn(console, "warn").mockImplementation();
});

test("positions survive whatever happens to store, network and app", () =>
  playSimulations((random) => new ProgressSimulation(random)));
