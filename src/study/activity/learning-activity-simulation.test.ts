/*
 * Plays random runs of listening, flushing, account changes, clock jumps and killed apps against
 * the real manager, on a simulated device. Beside the manager, the class keeps its own books:
 * seconds heard, seconds whose write completed, and checkpoints the server took. After each step
 * `check` compares them, so that nothing confirmed is lost and nothing is counted beyond what was
 * heard. `finish` then calms the device and expects the rest to be sent.
 */
import { playSimulations, quiet, type SeededRandom, SimulatedDevice } from "@/progress/simulated-device";
import { replacesCheckpoint } from "../../../local-server/rules/weigh-progress";
import type { LearningActivityCheckpoint, LearningActivityStoredSession } from "./learning-activity";
import { LearningActivityManager, type LearningActivitySession } from "./learning-activity-manager";

const owners = ["ann", "ben"];
const storageKey = "activity";

class ActivitySimulation {
  readonly violations: string[] = [];
  private readonly device: SimulatedDevice;
  /** By session, as the server keeps them. */
  private readonly server = new Map<string, LearningActivityCheckpoint & { owner: string }>();
  /** Seconds really listened, by owner and day. */
  private readonly listened = new Map<string, number>();
  /** By session, what a completed write has put in the store. */
  private readonly confirmed = new Map<string, number>();

  /**
   * Null means that nobody is signed in, and every submission then fails.
   */
  private signedIn: string | null = "ann";
  private manager!: LearningActivityManager;
  private screens: { owner: string; session: LearningActivitySession }[] = [];

  constructor(private readonly random: SeededRandom) {
    // Four hours before midnight by UTC, so four of the one-hour jumps in `act` are enough to
    // reach a new day.
    jest.setSystemTime(Date.UTC(2026, 0, 1, 20));
    this.device = new SimulatedDevice(random);
    this.startApp();
  }

  /**
   * Stands for a new process: the old timers and screens go, and a new manager reads the store.
   * The server and the books outlive it.
   */
  private startApp() {
    const now = Date.now();
    jest.clearAllTimers(); // This sets the clock back as well.
    jest.setSystemTime(now);
    const app = this.device.startApp();
    this.screens = [];
    this.manager = new LearningActivityManager({
      createSessionId: () => this.random.uuid(),
      storageKey,
      storage: {
        getItem: app.read,
        setItem: async (key, text) => {
          await app.write(key, text);
          // Booked only once the write has completed, since a write that fails or is cut off has
          // promised nothing.
          for (const { sessionId, totals } of sessionsIn(text)) {
            this.confirmed.set(sessionId, totals.listeningSeconds);
          }
        },
      },
      submit: async (checkpoint, owner) => {
        // A refused checkpoint stays pending in the manager, which offers it again at a later
        // flush.
        if (this.signedIn !== owner) throw new Error("Another account is signed in");
        // The checkpoint does not name its owner, which `check` needs for its sums by account.
        const copy = { ...checkpoint, owner };
        await app.request(() => {
          const known = this.server.get(copy.sessionId);
          if (replacesCheckpoint(known, copy)) this.server.set(copy.sessionId, copy);
        });
      },
    });
  }

  private listen() {
    if (this.screens.length === 0) return;
    const { owner, session } = this.random.pick(this.screens);
    // Fractions matter, because the manager adds them up but sends whole seconds: 0.7 and 0.6 make
    // 1.3, of which 1 is sent.
    const listeningSeconds = this.random.next() * 2;
    // The day is the one by UTC, to match `utcDate` in the checkpoints.
    const key = `${owner} ${new Date().toISOString().slice(0, 10)}`;
    this.listened.set(key, (this.listened.get(key) ?? 0) + listeningSeconds);
    session.add({ listeningSeconds });
  }

  private act() {
    const { random, screens, manager } = this;
    // One draw picks the action, and the width of each range is its chance: 0.6 falls between 0.45
    // and 0.75 and listens, while 0.995 kills the app.
    const dice = random.next();
    if (dice < 0.45) this.device.proceed();
    else if (dice < 0.75) this.listen();
    else if (dice < 0.8) {
      // The owner need not be the one signed in, so activity also gathers for an account whose
      // submissions are refused.
      const owner = random.pick(owners);
      screens.push({ owner, session: manager.startSession(owner) });
    } else if (dice < 0.85) screens.splice(0, 1)[0]?.session.stop();
    else if (dice < 0.9) screens[0]?.session.flush({ throwOnError: random.chance(0.5) }).catch(() => {});
    else if (dice < 0.93) this.signedIn = random.pick([...owners, null]);
    else if (dice < 0.985) jest.advanceTimersByTime(random.below(90_000));
    else if (dice < 0.99) jest.setSystemTime(Date.now() + 3_600_000);
    else this.device.killApp();
  }

  async step() {
    this.act();
    // Promise work set off by the action gets to run before the books are compared.
    await quiet();
    if (!this.device.isAppRunning) this.startApp();
    this.check();
  }

  private check() {
    const stored = new Map(
      sessionsIn(this.device.store.get(storageKey)).map(({ sessionId, totals }) => [sessionId, totals]),
    );
    for (const [sessionId, seconds] of this.confirmed) {
      const kept = stored.get(sessionId)?.listeningSeconds ?? 0;
      const counted = this.server.get(sessionId)?.listeningSeconds ?? 0;
      // Either place will do, as the manager deletes a stopped session once it is acknowledged.
      // With 7.8 seconds confirmed, 7 at the server is enough, but 6.9 in the store alone is a
      // loss.
      if (Math.max(kept, counted) < Math.floor(seconds)) this.violations.push(`${sessionId} lost activity`);
    }
    const counted = new Map<string, number>();
    for (const { owner, utcDate, listeningSeconds } of this.server.values()) {
      const key = `${owner} ${utcDate}`;
      // Several sessions can fall on one day, so they are added up before the comparison.
      counted.set(key, (counted.get(key) ?? 0) + listeningSeconds);
    }
    for (const [key, seconds] of counted) {
      // Rounding down can only lower the count: two sessions of 1.6 seconds send 1 each, 2 in all,
      // against 3.2 heard.
      if (seconds > (this.listened.get(key) ?? 0)) this.violations.push(`${key} counts more than was heard`);
    }
  }

  /** With the weather calm, each account's activity reaches the server to the last whole second. */
  async finish() {
    this.device.isCalm = true;
    for (const owner of owners) {
      this.signedIn = owner;
      // Starting a session flushes what the account still has stored and sets the timer that
      // flushes it again each minute.
      this.manager.startSession(owner);
      // Each round first works off what the device has waiting, then moves on by one flush
      // interval, so that what one flush leaves over goes with the next.
      for (let round = 0; round < 5; round++) {
        while (this.device.isBusy) {
          this.device.proceed();
          await quiet();
        }
        jest.advanceTimersByTime(60_000);
        await quiet();
      }
    }
    this.check();
    // Stopped sessions that were fully acknowledged are gone from the store, so this looks at
    // those still kept.
    for (const { sessionId, totals } of sessionsIn(this.device.store.get(storageKey))) {
      const counted = this.server.get(sessionId)?.listeningSeconds ?? 0;
      if (counted < Math.floor(totals.listeningSeconds)) this.violations.push(`${sessionId} was not sent`);
    }
  }
}

/**
 * Before the first write there is no text, which counts as no sessions.
 */
const sessionsIn = (text: string | undefined): LearningActivityStoredSession[] =>
  text ? JSON.parse(text).sessions : [];

beforeEach(() => {
  // These three stay real, so that asynchronous work can go on while the clock and the timers
  // stand still.
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
});

test("activity is neither lost nor counted twice, whatever happens to store, network and app", () =>
  playSimulations((random) => new ActivitySimulation(random)));
