import type { KeyValueStore } from "./key-value-store";

// The page's storage also holds the secure store's stand-in, which must not show up among these keys.
const prefix = "kv:";

export const keyValueStore: KeyValueStore = {
  getItem: async (key) => localStorage.getItem(prefix + key),
  setItem: async (key, value) => localStorage.setItem(prefix + key, value),
  getAllKeys: async () =>
    Object.keys(localStorage)
      .filter((key) => key.startsWith(prefix))
      .map((key) => key.slice(prefix.length)),
  removeItems: async (keys) => {
    for (const key of keys) localStorage.removeItem(prefix + key);
  },
};
