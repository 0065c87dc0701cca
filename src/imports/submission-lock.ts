import { createListeners } from "@/platform/listeners";

export type ImportOrigin = "youtube" | "bilibili" | "local" | "baidu";

/** One submission at a time, whichever source it comes from. What comes meanwhile is ignored. */
export class SubmissionLock {
  private running?: ImportOrigin;
  private readonly listeners = createListeners();

  readonly subscribe = this.listeners.subscribe;
  /** The source that submits something now. */
  readonly current = () => this.running;

  async run(origin: ImportOrigin, work: () => Promise<unknown>) {
    if (this.running) return;
    this.set(origin);
    try {
      await work();
    } finally {
      this.set(undefined);
    }
  }

  private set(running: ImportOrigin | undefined) {
    this.running = running;
    this.listeners.notify();
  }
}
