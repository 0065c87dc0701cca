import { secureStore } from "./secure-store";

/** Phones unlock it anew for each call. */
const mockKeyStore = {
  items: new Map<string, string>(),
  calls: 0,
  isBroken: false,
  /** Done by the phone at once, while the app hears of it later. */
  async use<Result>(work: () => Result) {
    mockKeyStore.calls += 1;
    if (mockKeyStore.isBroken) throw new Error("The key store is broken");
    return work();
  },
};

jest.mock("expo-secure-store", () => ({
  getItemAsync: (key: string) => mockKeyStore.use(() => mockKeyStore.items.get(key) ?? null),
  setItemAsync: (key: string, value: string) =>
    mockKeyStore.use(() => void mockKeyStore.items.set(key, value)),
  deleteItemAsync: (key: string) => mockKeyStore.use(() => void mockKeyStore.items.delete(key)),
}));

beforeEach(() => {
  mockKeyStore.calls = 0;
});

test("the phone is asked once for each entry, also for one that is missing, and told what is new alone", async () => {
  mockKeyStore.items.set("cookie", "old");
  for (const key of ["cookie", "cookie", "user", "user"]) await secureStore.getItemAsync(key);
  expect(mockKeyStore.calls).toBe(2);
  await secureStore.setItemAsync("cookie", "old");
  await secureStore.deleteItemAsync("user");
  expect(mockKeyStore.calls).toBe(2);
  await secureStore.setItemAsync("cookie", "new");
  await secureStore.deleteItemAsync("cookie");
  expect([await secureStore.getItemAsync("cookie"), mockKeyStore.items.size]).toEqual([null, 0]);
});

test("a write overtakes a reading that is under way, and a failed one changes nothing", async () => {
  mockKeyStore.items.set("session", "old");
  const reading = secureStore.getItemAsync("session");
  await secureStore.setItemAsync("session", "new");
  expect(await reading).toBe("new");
  mockKeyStore.isBroken = true;
  await expect(secureStore.setItemAsync("session", "lost")).rejects.toThrow("broken");
  mockKeyStore.isBroken = false;
  expect(await secureStore.getItemAsync("session")).toBe("new");
  await secureStore.setItemAsync("session", "lost");
  expect(mockKeyStore.items.get("session")).toBe("lost");
});
