import { act, renderHook, waitFor } from "@testing-library/react-native";
import { keyValueStore } from "./key-value-store";
import { useStoredChoice } from "./stored-choice";

const key = "brimvex.tea";
const apply = jest.fn();
const open = () =>
  renderHook(() =>
    useStoredChoice({ key, name: "tea", values: ["green", "black", "mint"], initial: "green", apply }),
  ).result;

beforeEach(async () => {
  apply.mockClear();
  await keyValueStore.setItem(key, "");
});
afterEach(() => jest.restoreAllMocks());

test("a choice made while the store is still read wins", async () => {
  let answer = (_stored: string) => {};
  jest.spyOn(keyValueStore, "getItem").mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const tea = open();
  act(() => tea.current.choose("mint"));
  await act(async () => answer("black"));
  expect(tea.current).toMatchObject({ value: "mint", isLoading: false });
  expect(apply.mock.calls).toEqual([["mint"]]);
});

test.each(["Black", "", "coffee"])("a stored %j changes nothing", async (stored) => {
  await keyValueStore.setItem(key, stored);
  const tea = open();
  await waitFor(() => expect(tea.current.isLoading).toBe(false));
  expect(tea.current.value).toBe("green");
  expect(apply).not.toHaveBeenCalled();
});

test("a store that fails changes nothing", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  jest.spyOn(keyValueStore, "getItem").mockRejectedValueOnce(new Error("locked"));
  const tea = open();
  await waitFor(() => expect(tea.current.isLoading).toBe(false));
  expect(tea.current.value).toBe("green");
  expect(warn).toHaveBeenCalledWith("Could not restore tea", new Error("locked"));
});

test("of two quick choices the later one is stored, even when the first write is slow or fails", async () => {
  const tea = open();
  await waitFor(() => expect(tea.current.isLoading).toBe(false));
  let finish = (_error: Error) => {};
  jest.spyOn(keyValueStore, "setItem").mockReturnValueOnce(
    new Promise((_, reject) => {
      finish = reject;
    }),
  );
  act(() => tea.current.choose("black"));
  act(() => tea.current.choose("mint"));
  await act(async () => {});
  expect(await keyValueStore.getItem(key)).toBe("");
  await act(async () => finish(new Error("disk full")));
  expect(await keyValueStore.getItem(key)).toBe("mint");
});
