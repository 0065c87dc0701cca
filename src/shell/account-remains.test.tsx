// Checks that publishing a settled session status, of either kind, clears picked and shared copies
// from the cache and spares other cached files. In-memory stores replace the real ones, and they
// are required inside the factory because Jest hoists this call above the imports.
jest.mock("@/platform/file-store", () => {
  const { createFakeFileStore } = jest.requireActual("@/platform/fake-file-store");
  return { cacheFiles: createFakeFileStore().store, documentFiles: createFakeFileStore().store };
});

import { cacheFiles } from "@/platform/file-store";
import { publishAuthStatus } from "@/server/session/auth-status";
import "./account-remains";

test.each(["authenticated", "unauthenticated"] as const)(
  "what an earlier session has left of chosen and shared files goes when the next one is %s",
  async (status) => {
    // Lies outside the folders for picked copies, so it must survive.
    const picture = "brimvex-ebook-images/4.png";
    const left = ["ImagePicker/1.png", "DocumentPicker/2.pdf", "expo-sharing/3/film.mp4"];
    for (const path of [picture, ...left]) await cacheFiles.write(path, "");
    publishAuthStatus(status);
    const found = await Promise.all([picture, ...left].map((path) => cacheFiles.exists(path)));
    expect(found).toEqual([true, false, false, false]);
  },
);
