import type { SecureStore } from "./secure-store";

// A browser has no protected store. The web build serves development and tests only, so the page's storage will do.
const prefix = "secure:";

export const secureStore: SecureStore = {
  getItem: (key) => localStorage.getItem(prefix + key),
  setItem: (key, value) => localStorage.setItem(prefix + key, value),
  getItemAsync: async (key) => localStorage.getItem(prefix + key),
  setItemAsync: async (key, value) => localStorage.setItem(prefix + key, value),
  deleteItemAsync: async (key) => localStorage.removeItem(prefix + key),
};
