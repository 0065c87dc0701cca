import { createListeners } from "./listeners";

/** What something that outlives the screens shows of itself, and who hears of each change. */
export class Store<State extends object> {
  private readonly listeners = createListeners();

  constructor(private state: State) {}

  readonly getState = () => this.state;

  readonly subscribe = this.listeners.subscribe;

  readonly change = (change: Partial<State>) => {
    this.state = { ...this.state, ...change };
    this.listeners.notify();
  };
}
