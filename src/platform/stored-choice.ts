import { useEffect, useEffectEvent, useRef, useState } from "react";
import { readSetting, writeSetting } from "./settings-store";

type StoredChoice<Value extends string> = {
  key: string;
  /** What is chosen, for the log. */
  name: string;
  values: readonly Value[];
  initial: Value;
  /** Tells those who learn nothing from a new drawing. */
  apply: (value: Value) => unknown;
};

/** One of a few values for the whole app, kept between runs. A choice made while the store is still read wins. */
export function useStoredChoice<Value extends string>({
  key,
  name,
  values,
  initial,
  apply,
}: StoredChoice<Value>) {
  const [value, show] = useState(initial);
  const [isLoading, setIsLoading] = useState(true);
  const chosen = useRef(false);

  const restore = useEffectEvent(async (stored: string | null) => {
    const restored = values.find((known) => known === stored);
    if (chosen.current || !restored) return;
    show(restored);
    await apply(restored);
  });
  useEffect(() => {
    let mounted = true;
    readSetting(key)
      .then((stored) => (mounted ? restore(stored) : undefined))
      .catch((error) => console.warn(`Could not restore ${name}`, error))
      .finally(() => mounted && setIsLoading(false));
    return () => {
      mounted = false;
    };
  }, [key, name]);

  function choose(next: Value) {
    chosen.current = true;
    show(next);
    void apply(next);
    writeSetting(key, next).catch(() => {});
  }
  return { value, isLoading, choose };
}
