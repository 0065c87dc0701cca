import { localDateText } from "@/model/local-date";
import { StoredEntry } from "@/platform/stored-entry";
import {
  addActivity,
  formatStoredSessions,
  type LearningActivityCheckpoint,
  type LearningActivityStoredSession,
  type LearningActivityTotals,
  noActivity,
  parseStoredSessions,
  sameTotals,
  utcDay,
  wholeTotals,
} from "./learning-activity";

type ManagerOptions = {
  createSessionId: () => string;
  storageKey: string;
  storage: {
    getItem: (key: string) => Promise<string | null | undefined>;
    setItem: (key: string, text: string) => Promise<void>;
  };
  /** Completes once the server has recorded the checkpoint. */
  submit: (checkpoint: LearningActivityCheckpoint, ownerId: string) => Promise<unknown>;
  now?: () => Date;
  /** The day that the learner's own clock shows. */
  localDay?: (time: Date) => string;
};

type FlushOptions = { throwOnError?: boolean };

const flushIntervalMs = 60_000;
const writeDelayMs = 5_000;

/** Holds the recorded activity of every account until the server has acknowledged it. */
export class LearningActivityManager {
  private readonly sessions = new Map<string, LearningActivityStoredSession>();
  private readonly entry: StoredEntry;
  private readonly now: () => Date;
  private readonly localDay: (time: Date) => string;
  private persistTimer: ReturnType<typeof setTimeout> | null = null;
  private persistDue = 0;

  constructor(private readonly options: ManagerOptions) {
    const { storage, storageKey, now = () => new Date(), localDay = localDateText } = options;
    this.now = now;
    this.localDay = localDay;
    this.entry = new StoredEntry(
      () => storage.getItem(storageKey),
      (text) => {
        for (const session of parseStoredSessions(text, now())) {
          if (!this.sessions.has(session.sessionId)) this.sessions.set(session.sessionId, session);
        }
      },
    );
    // A store that cannot be read now is read again at the next flush or write.
    this.load().catch(() => {});
  }

  load() {
    return this.entry.load();
  }

  startSession(ownerId: string) {
    this.flushAll(ownerId).catch(() => {});
    return new LearningActivitySession(this, ownerId);
  }

  createStoredSession(ownerId: string) {
    const sessionId = this.options.createSessionId();
    const time = this.now();
    this.sessions.set(sessionId, {
      sessionId,
      ownerId,
      utcDate: utcDay(time),
      sequence: 0,
      lastActivityAt: time.toISOString(),
      stopped: false,
      totals: noActivity(),
      acknowledged: noActivity(),
      pending: null,
    });
    this.schedulePersist();
    return sessionId;
  }

  /**
   * Gives the id of the session that took the activity: a new one when another day has begun, by UTC or where the learner
   * is. A session marks only the day of its last activity in their calendar.
   */
  add(sessionId: string, activity: Partial<LearningActivityTotals>): string {
    const session = this.sessions.get(sessionId);
    if (!session || session.stopped) return sessionId;
    const time = this.now();
    const isSameDay = this.localDay(time) === this.localDay(new Date(session.lastActivityAt));
    if (!isSameDay || utcDay(time) !== session.utcDate) {
      session.stopped = true;
      this.flush(sessionId).catch(() => {});
      return this.add(this.createStoredSession(session.ownerId), activity);
    }
    session.totals = addActivity(session.totals, activity);
    session.lastActivityAt = time.toISOString();
    this.schedulePersist();
    return sessionId;
  }

  /**
   * Sends what a session holds: of a running one a single checkpoint, of a stopped one, or with `throwOnError`, all.
   * Flushes may overlap. The server then gets one checkpoint twice, and the first answer settles it.
   */
  async flush(sessionId: string, { throwOnError = false }: FlushOptions = {}): Promise<void> {
    await this.load();
    const session = this.sessions.get(sessionId);
    if (!session) return;
    const checkpoint = session.pending ?? this.nextCheckpoint(session);
    if (!checkpoint) {
      if (!session.stopped) return;
      this.sessions.delete(sessionId);
      return this.persist();
    }
    if (session.pending !== checkpoint) {
      session.pending = checkpoint;
      session.sequence = checkpoint.sequence;
      await this.persist();
    }
    try {
      await this.options.submit(checkpoint, session.ownerId);
    } catch (error) {
      if (throwOnError) throw error;
      return;
    }
    const isFirstAnswer = session.pending?.sequence === checkpoint.sequence;
    if (isFirstAnswer) {
      session.acknowledged = wholeTotals(checkpoint);
      session.pending = null;
      await this.persist();
    }
    if (throwOnError || (isFirstAnswer && session.stopped)) await this.flush(sessionId, { throwOnError });
  }

  /** Nothing when the server knows all whole seconds and words. */
  private nextCheckpoint(session: LearningActivityStoredSession): LearningActivityCheckpoint | null {
    const totals = wholeTotals(session.totals);
    if (sameTotals(totals, session.acknowledged)) return null;
    const { sessionId, utcDate, lastActivityAt, sequence } = session;
    return { ...totals, activityAt: lastActivityAt, sequence: sequence + 1, sessionId, utcDate };
  }

  async flushAll(ownerId: string) {
    await this.load();
    const own = [...this.sessions.values()].filter((session) => session.ownerId === ownerId);
    await Promise.all(own.map(({ sessionId }) => this.flush(sessionId)));
  }

  /** For an account that no longer exists. */
  async forget(ownerId: string) {
    await this.load();
    for (const [id, session] of this.sessions) if (session.ownerId === ownerId) this.sessions.delete(id);
    await this.persist();
  }

  stop(sessionId: string) {
    const session = this.sessions.get(sessionId);
    if (!session) return;
    session.stopped = true;
    this.schedulePersist(0);
    this.flush(sessionId).catch(() => {});
  }

  schedulePersist(delayMs = writeDelayMs) {
    const time = this.now().getTime();
    const write = () => {
      if (this.persistTimer !== null) clearTimeout(this.persistTimer);
      this.persistTimer = null;
      // The state stays in memory, and the next write stores it.
      this.persist().catch(() => {});
    };
    if (this.persistTimer === null) {
      this.persistDue = time + delayMs;
      this.persistTimer = setTimeout(write, delayMs);
      // Android runs no timer behind a locked screen, where somebody may listen for hours.
    } else if (time > this.persistDue + writeDelayMs) write();
  }

  persist() {
    const { storage, storageKey } = this.options;
    return this.entry.write(() => storage.setItem(storageKey, formatStoredSessions(this.sessions.values())));
  }
}

/** What one screen records into. It goes on in a new stored session when another day begins. */
export class LearningActivitySession {
  private sessionId: string;
  private flushTimer: ReturnType<typeof setInterval> | null;

  constructor(
    private readonly manager: LearningActivityManager,
    ownerId: string,
  ) {
    this.sessionId = manager.createStoredSession(ownerId);
    this.flushTimer = setInterval(() => {
      manager.flushAll(ownerId).catch(() => {});
    }, flushIntervalMs);
  }

  add(activity: Partial<LearningActivityTotals>) {
    this.sessionId = this.manager.add(this.sessionId, activity);
  }

  flush(options?: FlushOptions) {
    return this.manager.flush(this.sessionId, options);
  }

  stop() {
    if (this.flushTimer !== null) clearInterval(this.flushTimer);
    this.flushTimer = null;
    this.manager.stop(this.sessionId);
  }
}
