import { keyValueStore } from "./key-value-store";

const lastWrites = new Map<string, Promise<void>>();

/** Small texts kept between runs. The empty text is a value like any other; a key never written gives null. */
export const readSetting = (key: string): Promise<string | null> => keyValueStore.getItem(key);

export function writeSetting(key: string, value: string): Promise<void> {
  // The store may finish overlapping writes in any order; of two quick choices the later one must stay.
  const earlier = lastWrites.get(key)?.catch(() => {});
  const write = Promise.resolve(earlier).then(() => keyValueStore.setItem(key, value));
  lastWrites.set(key, write);
  return write;
}
