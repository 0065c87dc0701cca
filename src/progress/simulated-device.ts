// Not run by the app: a device for tests, on which each read, write, request and the app itself can fail at any moment.

export class SeededRandom {
  constructor(private state: number) {}

  /** From 0 up to, but not including, 1 (the mulberry32 generator). */
  next() {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  chance(probability: number) {
    return this.next() < probability;
  }

  below(limit: number) {
    return Math.floor(this.next() * limit);
  }

  pick<Item>(items: readonly Item[]): Item {
    return items[this.below(items.length)] as Item;
  }

  uuid() {
    const hex = Array.from({ length: 30 }, () => this.below(16).toString(16)).join("");
    return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(12, 15)}-a${hex.slice(15, 18)}-${hex.slice(18)}`;
  }
}

/** What one run of the app can reach. Once the app was killed, its calls have no effect and no answer. */
export type SimulatedApp = {
  read: (key: string) => Promise<string | null>;
  write: (key: string, text: string) => Promise<void>;
  request: <Reply>(serve: () => Reply, signal?: AbortSignal) => Promise<Reply>;
};

export class SimulatedDevice {
  readonly store = new Map<string, string>();
  /** In calm weather nothing fails; what is under way still waits its turn. */
  isCalm = false;
  private app: SimulatedApp | null = null;
  private underWay: (() => void)[] = [];

  constructor(private readonly random: SeededRandom) {}

  get isAppRunning() {
    return this.app !== null;
  }

  get isBusy() {
    return this.underWay.length > 0;
  }

  killApp() {
    this.app = null;
  }

  startApp(): SimulatedApp {
    const isAlive = () => this.app === app;
    const fails = (probability: number) => !this.isCalm && this.random.chance(probability);

    // After a failure some calls are sure to work: nothing can be promised on a store that has stopped working.
    let sureCalls = 0;
    const useStore = <Result>(perform: () => Result) =>
      new Promise<Result>((resolve, reject) => {
        this.underWay.push(() => {
          if (!isAlive()) return;
          if (fails(0.05)) return this.killApp();
          if (sureCalls > 0) sureCalls--;
          else if (fails(0.15)) {
            sureCalls = 3;
            return reject(new Error("The store failed"));
          }
          const result = perform();
          if (fails(0.05)) return this.killApp();
          resolve(result);
        });
      });

    const app: SimulatedApp = {
      read: (key) => useStore(() => this.store.get(key) ?? null),
      write: (key, text) => useStore(() => void this.store.set(key, text)),
      request: (serve, signal) =>
        new Promise((resolve, reject) => {
          if (!isAlive()) return;
          signal?.addEventListener("abort", () => reject(new Error("Request cancelled")));
          // A request that has left arrives even when the app has given it up or is gone.
          this.underWay.push(() => {
            if (fails(0.1)) return reject(new Error("No network"));
            const answer = answerOf(serve);
            this.underWay.push(() => {
              if (!isAlive()) return;
              if (fails(0.1)) return reject(new Error("The answer was lost"));
              if ("error" in answer) reject(answer.error);
              else resolve(answer.reply);
            });
          });
        }),
    };
    this.app = app;
    return app;
  }

  /** Lets one of the reads, writes, requests and answers under way happen, in no particular order. */
  proceed() {
    const [next] = this.underWay.splice(this.random.below(this.underWay.length), 1);
    next?.();
  }
}

function answerOf<Reply>(serve: () => Reply): { reply: Reply } | { error: unknown } {
  try {
    return { reply: serve() };
  } catch (error) {
    return { error };
  }
}

type Simulation = { violations: string[]; step: () => Promise<void>; finish: () => Promise<void> };

/** Plays many short lives, each from a new seed. A failure names the seed that replays it. */
export async function playSimulations(start: (random: SeededRandom) => Simulation) {
  const { SIMULATION_SEED: replayed, SIMULATION_LIVES: lives = 20 } = process.env;
  for (let life = 0; life < (replayed ? 1 : Number(lives)); life++) {
    const seed = replayed ? Number(replayed) : Math.floor(Math.random() * 2 ** 31);
    const simulation = start(new SeededRandom(seed));
    const { violations } = simulation;
    for (let step = 0; step < 600 && violations.length === 0; step++) await simulation.step();
    if (violations.length === 0) await simulation.finish();
    if (violations.length > 0) {
      throw new Error(`${violations.join("\n")}\nReplay with SIMULATION_SEED=${seed}`);
    }
  }
}

/** Completes when all that can go on without store, network and time has done so. */
export const quiet = () => new Promise((resolve) => setImmediate(resolve));
