import { createListeners } from "./listeners";

/** What something that outlives the screens shows of itself, and who hears of each change. */
export class Store<State> {
  private readonly listeners = createListeners();

  constructor(private state: State) {}

  readonly getState = () => this.state;

  readonly subscribe = this.listeners.subscribe;

  /** Without a word if the state is there already. */
  readonly set = (state: State) => {
    if (Object.is(state, this.state)) return;
    this.state = state;
    this.listeners.notify();
  };

  /** For a state of several fields: the others stay. */
  readonly change = (change: Partial<State>) => this.set({ ...this.state, ...change });
}

export type ReadableStore<State> = Pick<Store<State>, "getState" | "subscribe">;
