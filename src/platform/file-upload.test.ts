/**
 * Tests when `putFile` sends again, on a pretend phone whose app state, keep-awake tags and
 * listeners live in one shared object. Each test starts an upload, leaves the app and breaks the
 * connection, then decides whether the learner returns or gives up. Jest lifts the module mocks
 * above the imports, and their factories may use outer variables only if the names begin with
 * "mock".
 */
const mockPhone = { active: true, listeners: new Set<(active: boolean) => void>(), awake: new Set<string>() };
let mockBreak = () => {};
let mockAnswer = (_answer: { status: number }) => {};
/**
 * Each sending replaces `mockAnswer` and `mockBreak`, so they settle the latest one only.
 */
const mockSend = jest.fn(
  () =>
    new Promise((resolve, reject) => {
      mockAnswer = resolve;
      mockBreak = () => reject(new Error("Software caused connection abort"));
    }),
);
jest.mock("expo-file-system", () => ({
  File: class {
    createUploadTask = () => ({ uploadAsync: mockSend });
  },
  UploadType: {},
}));
jest.mock("expo-keep-awake", () => ({
  activateKeepAwakeAsync: async (tag: string) => void mockPhone.awake.add(tag),
  deactivateKeepAwake: async (tag: string) => void mockPhone.awake.delete(tag),
}));
jest.mock("./app-state", () => ({
  isAppActive: () => mockPhone.active,
  subscribeAppActive: (listener: (active: boolean) => void) => {
    mockPhone.listeners.add(listener);
    return () => mockPhone.listeners.delete(listener);
  },
}));

import { putFile } from "./file-upload";

async function turn(active: boolean) {
  mockPhone.active = active;
  for (const listener of mockPhone.listeners) listener(active);
  // Fake time has to pass for waiting timers and promises to get their turn.
  await jest.advanceTimersByTimeAsync(10_000);
}

/** The learner looks at another app, and the system cuts the connection. */
async function sendAndLeave(signal?: AbortSignal) {
  mockSend.mockClear();
  const upload = putFile("film", "place", {}, { signal });
  // The tests look at the result later; without a handler by then, an early rejection would count
  // as unhandled.
  upload.catch(() => {});
  expect(mockPhone.awake.size).toBe(1);
  await turn(false);
  mockBreak();
  await jest.advanceTimersByTimeAsync(10_000);
  // Still the first sending: nothing is repeated while the app is away.
  expect(mockSend).toHaveBeenCalledTimes(1);
  return { upload };
}

beforeEach(() => jest.useFakeTimers());
// However an upload ended, it must have let the screen sleep again and unsubscribed.
afterEach(() => {
  jest.useRealTimers();
  expect([mockPhone.awake.size, mockPhone.listeners.size]).toEqual([0, 0]);
});

test("a file whose sending broke while the app was left is sent again when the learner is back", async () => {
  const { upload } = await sendAndLeave();
  await turn(true);
  expect(mockSend).toHaveBeenCalledTimes(2);
  mockAnswer({ status: 200 });
  await expect(upload).resolves.toBe(200);
});

test("one that breaks before the learner's eyes has failed", async () => {
  const { upload } = await sendAndLeave();
  await turn(true);
  // The second sending began with the app in front, so this break is final.
  mockBreak();
  await expect(upload).rejects.toThrow("Network request failed");
});

test("who gives it up in the meantime finds nothing sent later", async () => {
  const learner = new AbortController();
  const { upload } = await sendAndLeave(learner.signal);
  learner.abort();
  await expect(upload).rejects.toThrow("Request cancelled");
  await turn(true);
  expect(mockSend).toHaveBeenCalledTimes(1);
});
