/** What each connection brings before it breaks; the film has nine bytes. */
let connections: number[] = [];
const part = { exists: false, size: 0, uri: "file:///film.part" };
const asked: string[] = [];

const mockConnect = async (from: string) => {
  asked.push(from);
  part.exists = true;
  part.size += connections.shift() ?? 0;
  if (part.size < 9) throw new Error("The connection broke");
};
jest.mock("expo-file-system", () => ({
  File: { createDownloadTask: () => ({ downloadAsync: () => mockConnect("0") }) },
  DownloadTask: {
    fromSavable: ({ resumeData }: { resumeData: string }) => ({ resumeAsync: () => mockConnect(resumeData) }),
  },
}));
const mockReturns: (() => void)[] = [];
jest.mock("./app-state", () => ({
  isAppActive: () => false,
  subscribeAppActive: (listener: () => void) => {
    mockReturns.push(listener);
    return () => {};
  },
}));

import type { File } from "expo-file-system";
import { downloadInBackground } from "./background-download";

const settled = () => new Promise((resolve) => setTimeout(resolve, 0));

async function download(...broughtByConnections: number[]) {
  connections = broughtByConnections;
  Object.assign(part, { exists: false, size: 0 });
  asked.length = 0;
  const end = downloadInBackground("https://example.com/film", part as File).then(
    () => "whole",
    () => "failed",
  );
  for (let returned = 0; returned < 3; returned++) {
    await settled();
    mockReturns.shift()?.();
  }
  return end;
}

test("a download goes on where the connection broke, and ends when nothing comes any more", async () => {
  expect(await download(5, 2, 2)).toBe("whole");
  expect(asked).toEqual(["0", "5", "7"]);
  expect(await download(5, 0)).toBe("failed");
  expect(asked).toEqual(["0", "5"]);
});
