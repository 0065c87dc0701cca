jest.mock("@/platform/file-store", () => {
  const { store } = jest.requireActual("@/platform/fake-file-store").createFakeFileStore();
  return { cacheFiles: store, documentFiles: store };
});

import { cacheFiles } from "@/platform/file-store";
import { authStatus } from "@/server/session/auth-status";
import "./account-remains";

test("a learner who signs out leaves no chosen photo or file, but keeps the books", async () => {
  const kept = ["ImagePicker/1.jpg", "DocumentPicker/2.png", "incoming-imports/3/film.mp4", "books/4.epub"];
  for (const path of kept) await cacheFiles.write(path, "content");
  authStatus.set("unauthenticated");
  expect(await Promise.all(kept.map(cacheFiles.exists))).toEqual([false, false, false, true]);
});
