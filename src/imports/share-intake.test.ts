/*
 * Runs receiveSharedImport against a phone that lives in memory: a list of shared items, a fake
 * file store and an open function that notes the addresses it is given. The test and the fakes
 * share one state object, so a test can change the items while a call is running and then look at
 * what was opened or copied.
 */
import { createFakeFileStore } from "@/platform/fake-file-store";
import type { IncomingShares } from "@/platform/incoming-shares";

// A fixed id makes the staging folder predictable, so the copy can be expected at
// incoming-imports/staged.
jest.mock("expo-crypto", () => ({ randomUUID: () => "staged" }));
jest.mock("@/platform/file-store", () => ({ cacheFiles: { remove: async () => {} } }));
// Empty modules are enough here: receive passes its own services, so the defaults built from these
// are not used.
jest.mock("@/platform/files", () => ({}));
jest.mock("@/platform/incoming-shares", () => ({}));

import { receiveSharedImport } from "./share-intake";

const intake = "file:///data/user/0/app.brimvex/cache/expo-sharing";
type Item = ReturnType<IncomingShares["pending"]>[number];

/** A phone to which other apps have shared these items. */
function phone(items: Item[], copy?: string) {
  const { store, files } = createFakeFileStore();
  const opened: string[] = [];
  const state = { items, opened, files };
  const shares: IncomingShares = {
    pending: () => state.items,
    resolve: async () => [
      { contentUri: copy ?? null, originalName: "Small talk.md", contentMimeType: "text/markdown" },
    ],
    // Puts a new array in place instead of emptying the old one, which the running call may still
    // hold.
    clear: () => {
      state.items = [];
    },
    folders: [intake],
    appId: "app.brimvex",
  };
  const open = async (uri: string) => {
    opened.push(uri);
    return { size: 5, type: "", lastModified: 1, read: async () => new Uint8Array(), close: () => {} };
  };
  const copyFrom = (_uri: string, path: string) => store.write(path, "hello");
  return {
    state,
    receive: (onFile = () => {}) =>
      receiveSharedImport(onFile, { shares, open, files: { ...store, copyFrom } }),
  };
}

const text = (value: string): Item => ({ shareType: "text", value });
const file = (value: string): Item => ({ shareType: "file", value, mimeType: "text/markdown" });

test("the one link of a message is found; two are refused, and one that leads nowhere by itself", async () => {
  // The bracketed title and the closing full stop are outside the characters a link may have, so
  // only the link is left. The short link is known as Bilibili's but fails the stricter check,
  // hence its own message.
  const link = "https://youtu.be/dQw4w9WgXcQ";
  expect(await phone([text(`【Film】 ${link}。`)]).receive()).toEqual({ kind: "youtube", url: link });
  await expect(phone([text(`${link} ${link}`)]).receive()).rejects.toThrow(
    "只支持导入 YouTube 或哔哩哔哩链接。",
  );
  await expect(phone([text("【Film】 https://b23.tv/a1B2c3D")]).receive()).rejects.toThrow("暂不支持短链接");
});

test("a file from another app is copied, whatever it is called, and the share is over", async () => {
  // Android's word for every kind of text, be it in a file.
  const markdown = { ...file("content://mail/1"), shareType: "text" };
  const { state, receive } = phone([markdown], `${intake}/1/Talk%20%5B1080p%5D.md`);
  let copiesWhenTold: number | undefined;
  const shared = await receive(() => {
    copiesWhenTold = state.files.size;
  });
  // onFile is told before the copy starts, so the store is still empty at that point.
  expect(copiesWhenTold).toBe(0);
  expect(shared).toEqual({
    kind: "local",
    staging: "incoming-imports/staged",
    file: {
      name: "Small talk.md",
      size: 5,
      mimeType: "text/markdown",
      lastModified: 1,
      uri: "file:///incoming-imports/staged/file.md",
    },
  });
  // The first call cleared the share when it ended, but the copy remains: deleting it is up to the
  // caller.
  expect(await receive()).toBeNull();
  expect([...state.files.keys()]).toEqual(["incoming-imports/staged/file.md"]);

  // What comes while a file is being copied is for the next call.
  state.items = [markdown];
  // The list still has one item but with another value, so the call that ends does not clear it,
  // and the link is left for the next one.
  await receive(() => {
    state.items = [text("https://youtu.be/dQw4w9WgXcQ")];
  });
  expect(await receive()).toMatchObject({ kind: "youtube" });
});

test("several items are refused and forgotten", async () => {
  const { receive } = phone([file("content://mail/1"), file("content://mail/2")]);
  await expect(receive()).rejects.toThrow("请一次分享一个链接或文件。");
  expect(await receive()).toBeNull();
});

test.each([
  "file:///data/user/0/app.brimvex/databases/notes.md",
  `${intake}/../../databases/notes.md`,
  `${intake}/%2E%2E/%2E%2E/databases/notes.md`,
  "content://app.brimvex.FileSystemFileProvider/databases/notes.md",
  "content://0@app.brimvex%2EFileSystemFileProvider/databases/notes.md",
])("another app cannot make this one read %s", async (address) => {
  // A good copy is on offer from resolve, yet these addresses do not count as foreign content, so
  // it is not asked for and the address itself is judged.
  const { state, receive } = phone([file(address)], `${intake}/1/notes.md`);
  await expect(receive()).rejects.toThrow("无法读取分享的文件。");
  expect(state.opened).toEqual([]);
  expect(state.files.size).toBe(0);
});
