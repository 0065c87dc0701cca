/*
 * Runs the hook against a fake server on a fake clock and counts the phrase requests, first in
 * view, then out of view, then back with a final status. Server answers and focus come from plain
 * variables, which the test changes between steps.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "@/server/data/fake-server";
import { useSubtitleLearning } from "./use-subtitle-learning";

/**
 * Read at each render, so a new value takes effect with the next `rerender`. Jest lifts the mocks
 * above this line and lets their factories use outer variables only when the name begins with
 * `mock`.
 */
let mockFocused = true;
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocused }));
jest.mock("@/server/session/auth-client", () => ({
  authClient: { useSession: () => ({ data: { user: { id: "u" } } }) },
  readStoredCookie: () => "",
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("phrases are asked for until the server has found them, while the screen is in view", async () => {
  let status = "processing";
  const calls = fakeServer({
    "vocabulary.highlightIndex": () => [{ word: "Ferry", learningStatus: "new" }],
    "wordbooks.highlightIndex": () => ({ wordbookKey: "ielts" }),
    "episodePhrases.get": () => ({ status, phrases: [] }),
  });
  const asked = () => calls.filter(({ path }) => path === "episodePhrases.get").length;
  const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
  const { result, rerender } = renderWithCache(() => useSubtitleLearning("e"));
  // Neither the settings nor a wordbook with its words arrive; what the others bring is marked all the same.
  await waitFor(() => expect(result.current.errors).toHaveLength(2));
  // The server sent "Ferry"; the index is asked in lower case.
  expect(result.current.index.wordLevels.get("ferry")).toBe("new");

  // Waiting above may itself have moved the fake clock, so requests are counted from here, not
  // from zero.
  const before = asked();
  await pass(4_100);
  expect(asked()).toBe(before + 2);
  mockFocused = false;
  rerender({});
  await pass(4_100);
  expect(asked()).toBe(before + 2);

  mockFocused = true;
  status = "failed";
  rerender({});
  await pass(4_100);
  // One request learns of the failure, and none follows it.
  expect(asked()).toBe(before + 3);
});
