import * as DeviceStore from "expo-secure-store";

/** The device's protected store for session secrets. Keys are made of letters, digits, ".", "-" and "_". */
export type SecureStore = {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
  getItemAsync(key: string): Promise<string | null>;
  setItemAsync(key: string, value: string): Promise<void>;
  deleteItemAsync(key: string): Promise<void>;
};

export const secureStore: SecureStore = {
  getItem: (key) => DeviceStore.getItem(key),
  setItem: (key, value) => DeviceStore.setItem(key, value),
  getItemAsync: (key) => DeviceStore.getItemAsync(key),
  setItemAsync: (key, value) => DeviceStore.setItemAsync(key, value),
  deleteItemAsync: (key) => DeviceStore.deleteItemAsync(key),
};
