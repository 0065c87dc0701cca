/* Runs before each test file that renders. Everything native that a test cannot have gets its stand-in here. */
const { randomUUID: mockRandomUUID, ...network } = globalThis.nodeServices;
Object.assign(globalThis, network);

// No server listens here: a test with a server of its own sets the address before it loads the app's modules.
process.env.EXPO_PUBLIC_API_URL ??= "http://localhost:9";

jest.mock("react-native-worklets", () => require("react-native-worklets/src/mock"));

jest.mock("expo-linking", () => ({
  ...jest.requireActual("expo-linking"),
  createURL: (path) => `brimvex://${path}`,
}));

jest.mock("expo-secure-store", () => {
  const items = new Map();
  const getItem = (key) => items.get(key) ?? null;
  const setItem = (key, value) => void items.set(key, value);
  return {
    getItem,
    setItem,
    getItemAsync: async (key) => getItem(key),
    setItemAsync: async (key, value) => setItem(key, value),
    deleteItemAsync: async (key) => void items.delete(key),
  };
});

jest.mock("expo-sqlite/kv-store", () => {
  const items = new Map();
  return {
    __esModule: true,
    default: {
      getItem: async (key) => items.get(key) ?? null,
      setItem: async (key, value) => void items.set(key, value),
      getAllKeys: async () => [...items.keys()],
      removeItem: async (key) => void items.delete(key),
    },
  };
});

jest.mock("expo-network", () => ({
  getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }),
  addNetworkStateListener: () => ({ remove: () => {} }),
}));

jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);

jest.mock("react-native-keyboard-controller", () => require("react-native-keyboard-controller/jest"));

jest.mock("expo-crypto", () => ({
  ...jest.requireActual("expo-crypto"),
  randomUUID: () => mockRandomUUID(),
  digestStringAsync: async (_algorithm, text) =>
    require("node:crypto").createHash("sha256").update(text).digest("hex"),
}));
