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

export const secureStore: SecureStore = {
  getItem: (key) => DeviceStore.getItem(key, access),
  setItem: (key, value) => DeviceStore.setItem(key, value, access),
  getItemAsync: (key) => DeviceStore.getItemAsync(key, access),
  setItemAsync: (key, value) => DeviceStore.setItemAsync(key, value, access),
  deleteItemAsync: (key) => DeviceStore.deleteItemAsync(key, access),
};
