import * as DeviceStore from "expo-secure-store";

/** The device's protected store for session secrets. Keys are made of letters, digits, ".", "-" and "_". */
export type SecureStore = {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
  getItemAsync(key: string): Promise<string | null>;
  setItemAsync(key: string, value: string): Promise<void>;
  deleteItemAsync(key: string): Promise<void>;
};

// Sound that plays on a locked phone needs the session for its next address. A backup must not carry it elsewhere.
const access = { keychainAccessible: DeviceStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/** Android asks its key store each time, so what was read or written stays here. Nothing else touches the store. */
const known = new Map<string, string | null>();

/** Counts at once: a reading that is under way must not bring back what stood there before. */
async function change(key: string, value: string | null, write: () => Promise<void>) {
  if (known.get(key) === value) return;
  known.set(key, value);
  try {
    await write();
  } catch (error) {
    known.delete(key);
    throw error;
  }
}

export const secureStore: SecureStore = {
  getItem(key) {
    if (!known.has(key)) known.set(key, DeviceStore.getItem(key, access));
    return known.get(key) ?? null;
  },
  setItem(key, value) {
    if (known.get(key) === value) return;
    DeviceStore.setItem(key, value, access);
    known.set(key, value);
  },
  async getItemAsync(key) {
    const stored = known.has(key) ? null : await DeviceStore.getItemAsync(key, access);
    if (!known.has(key)) known.set(key, stored);
    return known.get(key) ?? null;
  },
  setItemAsync: (key, value) => change(key, value, () => DeviceStore.setItemAsync(key, value, access)),
  deleteItemAsync: (key) => change(key, null, () => DeviceStore.deleteItemAsync(key, access)),
};
