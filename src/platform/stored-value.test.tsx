/*
 * Checks how a stored value is read, chosen, saved and removed, with single calls of
 * `keyValueStore` mocked where a test needs them to hang or fail. `open` subscribes at once,
 * because the first subscriber is what starts the read, and `settled` lets waiting promises finish
 * before a test looks at the state. The tests share one key and one `apply` mock, so both are
 * cleared before each test.
 */
import { keyValueStore } from "./key-value-store";
import { removeStoredValues, StoredValue, storedValue } from "./stored-value";

const key = "brimvex.tea";
const teas = ["green", "black", "mint"] as const;
const apply = jest.fn();
/**
 * Covers both ways a text can be useless: "coffee" throws, while an unknown text such as "Black",
 * with its capital, gives undefined. Both end in the fallback.
 */
const parse = (text: string) => {
  if (text === "coffee") throw new Error("No tea");
  return teas.find((tea) => tea === text);
};
const open = () => {
  const tea = new StoredValue<(typeof teas)[number]>({ key, name: "tea", parse, fallback: "green", apply });
  tea.subscribe(() => {});
  return tea;
};
const settled = () => new Promise(setImmediate);

beforeEach(async () => {
  apply.mockClear();
  await keyValueStore.removeItems([key]);
});
afterEach(() => jest.restoreAllMocks());

// The last column lists the calls of `apply`. It stays empty where the fallback is shown, since
// only a value that was really stored is applied.
test.each([
  ["mint", "mint", ["mint"]],
  [undefined, "green", []],
  ["Black", "green", []],
  ["coffee", "green", []],
] as const)("a stored %j is taken for %j", async (stored, value, applied) => {
  if (stored) await keyValueStore.setItem(key, stored);
  const tea = open();
  expect(tea.getState()).toMatchObject({ value: undefined, isReading: true });
  await settled();
  expect(tea.getState()).toMatchObject({ value, isReading: false });
  expect(apply.mock.calls.flat()).toEqual(applied);
});

test("a choice made while the device still reads wins", async () => {
  let answer = (_stored: string) => {};
  jest.spyOn(keyValueStore, "getItem").mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const tea = open();
  // The choice replaces the mark of the running read, so "black" is dropped when it arrives,
  // before it could be applied.
  tea.set("mint");
  answer("black");
  await settled();
  expect(tea.getState()).toMatchObject({ value: "mint", isReading: false });
  expect(apply.mock.calls).toEqual([["mint"]]);
});

test("a read that fails is told, and tried again for whoever asks next", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  await keyValueStore.setItem(key, "black");
  const error = new Error("locked");
  jest.spyOn(keyValueStore, "getItem").mockRejectedValueOnce(error);
  const tea = open();
  await settled();
  expect(tea.getState()).toEqual({ value: undefined, isReading: false, error });
  expect(warn).toHaveBeenCalledWith("Could not restore tea", error);
  // The failed read has unset its mark, so this second subscriber starts a new one, which the mock
  // no longer catches.
  tea.subscribe(() => {});
  await settled();
  expect(tea.getState()).toEqual({ value: "black", isReading: false });
});

test("of two quick choices the later one is stored, even when the first write is slow or fails", async () => {
  const tea = open();
  await settled();
  let finish = (_error: Error) => {};
  jest.spyOn(keyValueStore, "setItem").mockReturnValueOnce(
    new Promise((_, reject) => {
      finish = reject;
    }),
  );
  tea.set("black");
  tea.set("mint");
  await settled();
  // Null shows that "mint" waits behind the hanging write and doesn't overtake it.
  expect(await keyValueStore.getItem(key)).toBeNull();
  finish(new Error("disk full"));
  await settled();
  expect(await keyValueStore.getItem(key)).toBe("mint");
});

test("a saved choice shows only once the device has it", async () => {
  const tea = open();
  await settled();
  jest.spyOn(keyValueStore, "setItem").mockRejectedValueOnce(new Error("disk full"));
  await expect(tea.save("black")).rejects.toThrow("disk full");
  expect(tea.getState().value).toBe("green");
  await tea.save("mint");
  expect(tea.getState().value).toBe("mint");
});

test("all who ask for a key share its value until it is removed", async () => {
  // Each call brings new options, but while the key is known the first instance answers.
  const ask = () => storedValue({ key, name: "cup", parse: (text) => JSON.parse(text) as object });
  ask().set({ size: 2 });
  expect(ask().getState().value).toEqual({ size: 2 });
  await settled();
  expect(await keyValueStore.getItem(key)).toBe('{"size":2}');
  await removeStoredValues([key]);
  expect([ask().getState().value, await keyValueStore.getItem(key)]).toEqual([undefined, null]);
});
