/** What each connection brings before it breaks; the film has nine bytes. */
let connections: number[] = [];
/**
 * Plays the partly downloaded file; the download code reads its `exists`, `size` and `uri`.
 */
const part = { exists: false, size: 0, uri: "file:///film.part" };
/**
 * One entry for each attempt: the address, then 0 for a fresh start or the offset from which it
 * resumes.
 */
const asked: string[] = [];

/**
 * Each attempt takes the next number of bytes, or none when the list is used up, and fails while
 * the file is shorter than nine.
 */
const mockConnect = async (from: string) => {
  asked.push(from);
  part.exists = true;
  part.size += connections.shift() ?? 0;
  if (part.size < 9) throw new Error("The connection broke");
};
jest.mock("expo-file-system", () => ({
  File: { createDownloadTask: (url: string) => ({ downloadAsync: () => mockConnect(`${url} 0`) }) },
  DownloadTask: {
    fromSavable: ({ url, resumeData }: { url: string; resumeData: string }) => ({
      resumeAsync: () => mockConnect(`${url} ${resumeData}`),
    }),
  },
}));
let mockReturn = () => {};
// The app counts as inactive throughout, so a retry waits until the test calls `mockReturn`.
jest.mock("./app-state", () => ({
  isAppActive: () => false,
  subscribeAppActive: (listener: () => void) => {
    mockReturn = listener;
    return () => {};
  },
}));

import type { File } from "expo-file-system";
import { downloadInBackground } from "./background-download";

async function download(...broughtByConnections: number[]) {
  connections = broughtByConnections;
  Object.assign(part, { exists: false, size: 0 });
  asked.length = 0;
  let signatures = 0;
  let end = "";
  downloadInBackground("film", part as File, async () => `film#${++signatures}`).then(
    () => {
      end = "whole";
    },
    () => {
      end = "failed";
    },
  );
  // A retry can wait for the app to return and then for the pause; each round serves both, until
  // the promise settles either way.
  while (!end) {
    await jest.advanceTimersByTimeAsync(3_000);
    mockReturn();
  }
  return end;
}

test("a download goes on where the connection broke, and ends when nothing comes any more", async () => {
  jest.useFakeTimers();
  // Nothing comes while the phone looks for its network.
  expect(await download(5, 0, 0, 2, 2)).toBe("whole");
  // Two fruitless tries repeat from 5. The next brings 2, so the last starts at 7 and completes
  // the nine.
  expect(asked).toEqual(["film 0", "film#1 5", "film#2 5", "film#3 5", "film#4 7"]);
  // Five fruitless tries in a row reach the limit.
  expect(await download(5)).toBe("failed");
  // With no byte received there is nothing to resume, so the first error is final.
  expect(await download(0)).toBe("failed");
  expect(asked).toEqual(["film 0"]);
  jest.useRealTimers();
});
