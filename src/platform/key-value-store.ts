import Storage from "expo-sqlite/kv-store";

/** Small texts that outlive the app. Not for secrets: those go to the secure store. */
export type KeyValueStore = {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  getAllKeys(): Promise<string[]>;
  removeItems(keys: string[]): Promise<void>;
};

export const keyValueStore: KeyValueStore = {
  getItem: (key) => Storage.getItem(key),
  setItem: (key, value) => Storage.setItem(key, value),
  getAllKeys: () => Storage.getAllKeys(),
  async removeItems(keys) {
    // `multiRemove` opens a connection of its own, and whatever is written meanwhile fails: "database is locked".
    for (const key of keys) await Storage.removeItem(key);
  },
};
