import { describePhoto } from "./photo-picking";

test.each([
  [{ uri: "file:///a/IMG_0001.png" }, "image/png", { name: "IMG_0001.png", mimeType: "image/png" }],
  [{ uri: "blob:a/", mimeType: "image/gif" }, "", { name: "image", mimeType: "image/gif" }],
  [
    { uri: "blob:a/b", fileName: "", mimeType: "image/*", file: { name: "Me.jpg", type: "image/jpeg" } },
    "",
    { name: "Me.jpg", mimeType: "image/jpeg" },
  ],
])("the photo %j in a file of type %j is %j", (asset, type, image) => {
  expect(describePhoto(asset, { size: 12, type })).toEqual({ uri: asset.uri, size: 12, ...image });
});
