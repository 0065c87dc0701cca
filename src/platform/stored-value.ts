import { readSetting, removeSetting, writeSetting } from "./settings-store";
import { type ReadableStore, Store } from "./store";

type StoredState<Value> = {
  /** Undefined until it is known, and where there is none. */
  value: Value | undefined;
  isReading: boolean;
  /** Why the device could not read it. */
  error?: unknown;
};

type StoredValueOptions<Value> = {
  /** What belongs to an account ends in ":" or "." and the account's id, or the account's deletion leaves it behind. */
  key: string;
  /** For the log. */
  name: string;
  /** Gives nothing, or throws, for a text that cannot be read. Then it is as if there were none. */
  parse: (text: string) => Value | undefined;
  /** Where nothing is stored. */
  fallback?: Value;
  /** For effects outside of React, such as the system's colour scheme. */
  apply?: (value: Value) => unknown;
};

/** One value that this device keeps between runs: a text as it is, anything else as JSON. */
export class StoredValue<Value> {
  private readonly store = new Store<StoredState<Value>>({ value: undefined, isReading: true });
  /**
   * Marks the newest read or choice; what an older one brings is ignored. Unset after a failed read, so that the next
   * subscriber tries again.
   */
  private latest: object | undefined;

  constructor(private readonly options: StoredValueOptions<Value>) {}

  readonly getState = this.store.getState;

  /** The first who wants to know has it read. */
  readonly subscribe = (listener: () => void) => {
    if (!this.latest) void this.read();
    return this.store.subscribe(listener);
  };

  readonly read = async () => {
    const { key, name, fallback, apply } = this.options;
    const reading = {};
    this.latest = reading;
    this.store.change({ isReading: true, error: undefined });
    try {
      const text = await readSetting(key);
      if (this.latest !== reading) return;
      const stored = text === null ? undefined : this.parse(text);
      if (stored !== undefined && apply) {
        this.store.change({ value: stored });
        await apply(stored);
        if (this.latest !== reading) return;
      }
      this.store.change({ value: stored === undefined ? fallback : stored, isReading: false });
    } catch (error) {
      console.warn(`Could not restore ${name}`, error);
      if (this.latest !== reading) return;
      this.latest = undefined;
      this.store.change({ isReading: false, error });
    }
  };

  /** The next who wants to know has it read anew. */
  readonly forget = () => {
    this.latest = undefined;
    this.store.set({ value: undefined, isReading: true });
  };

  /** Shows a choice at once. It holds while the app runs, also where the device cannot keep it. */
  readonly set = (value: Value | undefined) => {
    this.show(value);
    this.write(value).catch(() => {});
  };

  /** Shows a choice once the device has kept it. */
  readonly save = async (value: Value) => {
    await this.write(value);
    this.show(value);
  };

  private show(value: Value | undefined) {
    this.latest = {};
    this.store.set({ value, isReading: false });
    if (value !== undefined) void this.options.apply?.(value);
  }

  private write(value: Value | undefined) {
    const { key } = this.options;
    if (value === undefined) return removeSetting(key);
    return writeSetting(key, typeof value === "string" ? value : JSON.stringify(value));
  }

  private parse(text: string) {
    try {
      return this.options.parse(text);
    } catch {
      return undefined;
    }
  }
}

const values = new Map<string, unknown>();

/** All who ask for a key get the same value, and so each other's choices. */
export function storedValue<Value>(options: StoredValueOptions<Value>) {
  const value = (values.get(options.key) as StoredValue<Value> | undefined) ?? new StoredValue(options);
  values.set(options.key, value);
  return value;
}

/** Stands in for the value of an account while nobody is signed in. */
export const unknownValue: ReadableStore<StoredState<never>> = new Store({
  value: undefined,
  isReading: true,
});

/** Removes what is kept under these keys, also from the app's memory. */
export async function removeStoredValues(keys: string[]) {
  for (const key of keys) values.delete(key);
  await Promise.all(keys.map(removeSetting));
}
