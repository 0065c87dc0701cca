import { createListeners } from "./listeners";

/** What something that outlives the screens shows of itself, and who hears of each change. */
export class Store<State> {
  private readonly listeners = createListeners();

  constructor(private state: State) {}

  readonly getState = () => this.state;

  readonly subscribe = this.listeners.subscribe;

  /** Calls no listener if the state stays the same. */
  readonly set = (state: State) => {
    if (Object.is(state, this.state)) return;
    this.state = state;
    this.listeners.notify();
  };

  /** For a state of several fields: the others stay. */
  readonly change = (change: Partial<State>) => this.set({ ...this.state, ...change });
}

/** What may be read, but not changed. */
export type ReadableStore<State> = {
  getState: () => State;
  /** Returns what ends the subscription. */
  subscribe: (listener: () => void) => () => void;
};

/** Something that outlives the screens and shows them a state, which it alone changes. */
export abstract class StoreOwner<State> {
  private readonly store: Store<State>;

  constructor(state: State) {
    this.store = new Store(state);
  }

  readonly getState = () => this.store.getState();

  readonly subscribe = (listener: () => void) => this.store.subscribe(listener);

  protected get state() {
    return this.store.getState();
  }

  protected set(state: State) {
    this.store.set(state);
  }

  protected change(change: Partial<State>) {
    this.store.change(change);
  }
}
