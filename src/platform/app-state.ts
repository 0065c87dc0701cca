import { AppState } from "react-native";

export const isAppActive = () => AppState.currentState === "active";

/** A look at the system's own controls is not enough for that. */
export const isAppHidden = () => AppState.currentState === "background";

/** Calls back whenever the app comes to the front or leaves it; returns the function that ends it. */
export function subscribeAppActive(listener: (active: boolean) => void) {
  let active = isAppActive();
  const subscription = AppState.addEventListener("change", (state) => {
    // iOS passes through "inactive" on the way out and back: only real changes are reported.
    if ((state === "active") === active) return;
    active = state === "active";
    listener(active);
  });
  return () => subscription.remove();
}

/** Calls back when the app goes out of sight. */
export function subscribeAppHidden(listener: () => void) {
  const subscription = AppState.addEventListener("change", (state) => {
    if (state === "background") listener();
  });
  return () => subscription.remove();
}
