import { keyValueStore } from "./key-value-store";

const lastWrites = new Map<string, Promise<void>>();

/** Small texts kept between runs. The empty text is a value like any other; a key never written gives null. */
export const readSetting = (key: string): Promise<string | null> => keyValueStore.getItem(key);

export const writeSetting = (key: string, value: string) =>
  afterEarlierWrites(key, () => keyValueStore.setItem(key, value));

export const removeSetting = (key: string) => afterEarlierWrites(key, () => keyValueStore.removeItems([key]));

/** The store may finish overlapping writes in any order; of two quick choices the later one must stay. */
function afterEarlierWrites(key: string, run: () => Promise<void>): Promise<void> {
  const earlier = lastWrites.get(key)?.catch(() => {});
  const write = Promise.resolve(earlier).then(run);
  lastWrites.set(key, write);
  return write;
}
