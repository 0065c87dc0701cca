type StoredText = string | null | undefined;

/**
 * One entry of the key-value store that holds work not yet sent. A write before the old content is known would
 * destroy it: writes wait for a successful read, and a failed read is tried again at each use.
 */
export class StoredEntry<Stored = StoredText> {
  private loading: Promise<void> | null = null;
  private lastWrite: Promise<void> = Promise.resolve();
  /** Whether the last write failed, so that the store holds older content than the memory. */
  isBehind = false;

  constructor(
    private readonly read: () => Promise<Stored>,
    /** Takes over what the store holds. Called once, before any write. */
    private readonly restore: (stored: Stored) => void,
  ) {}

  load(): Promise<void> {
    this.loading ??= this.read()
      .then(this.restore)
      .catch((error) => {
        this.loading = null;
        throw error;
      });
    return this.loading;
  }

  /** Runs a write after all earlier ones. A failed one does not hold up the next. */
  write(run: () => Promise<void>): Promise<void> {
    const write = this.lastWrite.then(() => this.load()).then(run);
    const note = (isBehind: boolean) => () => {
      this.isBehind = isBehind;
    };
    this.lastWrite = write.then(note(false), note(true));
    return write;
  }

  /** Completes when the last write appended so far has ended, in whatever way. */
  written(): Promise<void> {
    return this.lastWrite;
  }
}
