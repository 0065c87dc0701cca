/**
 * Checks how a picked photo is described and which picked copies are deleted. The library always
 * offers one readable and one unreadable photo, and `mockForget` records every uri handed over for
 * deletion.
 */
const mockForget = jest.fn();
// The inner arrow looks `mockForget` up only when called, because Jest lifts `jest.mock` above the
// constant.
jest.mock("@/platform/picked-copies", () => ({ deletePickedCopy: (uri: string) => mockForget(uri) }));
jest.mock("@/platform/files", () => ({
  openLocalFile: async (uri: string) => {
    if (uri === "broken") throw new Error("Unreadable");
    return { size: 12, type: "image/png", close: () => {} };
  },
}));
jest.mock("expo-image-picker", () => ({
  UIImagePickerPreferredAssetRepresentationMode: {},
  launchImageLibraryAsync: async () => ({ assets: [{ uri: "good" }, { uri: "broken" }] }),
}));

import { describePhoto, pickMobilePhotos } from "./photo-picking";

// The file's type wins over the picker's, except for HEIC. "blob:a/" has nothing after its last
// slash, so the name falls back to "image".
test.each([
  [{ uri: "file:///a/IMG_0001.png" }, "image/png", { name: "IMG_0001.png", mimeType: "image/png" }],
  [
    { uri: "file:///a/1.jpeg", mimeType: "image/heic" },
    "image/jpeg",
    { name: "1.jpeg", mimeType: "image/heic" },
  ],
  [
    { uri: "file:///a/1.jpeg", mimeType: "image/jpg" },
    "image/jpeg",
    { name: "1.jpeg", mimeType: "image/jpeg" },
  ],
  [{ uri: "blob:a/", mimeType: "image/gif" }, "", { name: "image", mimeType: "image/gif" }],
  [
    { uri: "blob:a/b", fileName: "", mimeType: "image/*", file: { name: "Me.jpg", type: "image/jpeg" } },
    "",
    { name: "Me.jpg", mimeType: "image/jpeg" },
  ],
])("the photo %j in a file of type %j is %j", (asset, type, image) => {
  expect(describePhoto(asset, { size: 12, type })).toEqual({ uri: asset.uri, size: 12, ...image });
});

test("of what was chosen, the device keeps only what the app goes on with", async () => {
  // `mounted` lists the answers to successive `isMounted` calls, then true: with (true, false) the
  // screen is there when the picker opens and gone when it returns.
  const pick = async (...mounted: boolean[]) => {
    mockForget.mockReset();
    const photos = await pickMobilePhotos(
      4,
      () => mounted.shift() ?? true,
      () => {},
    );
    return [photos.map(({ uri }) => uri), mockForget.mock.calls.flat()];
  };
  expect(await pick()).toEqual([["good"], ["broken"]]);
  // The learner has left the screen meanwhile.
  expect(await pick(true, false)).toEqual([[], ["good", "broken"]]);
});
