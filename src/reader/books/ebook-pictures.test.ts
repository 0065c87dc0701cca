/*
 * Loads the pictures of a small zipped book through a fake file store and checks which of them get
 * an address. The chapter text in the package equals the text given to `load`, so the comparison
 * there passes and the outcome depends on the pictures alone.
 */
import { strToU8, zipSync } from "fflate";
import { sha256Hex } from "@/platform/digest";
import { createFakeFileStore } from "@/platform/fake-file-store";
import { readEbookChapterSource } from "./ebook-chapter-source";
import { mapEbookImages } from "./ebook-images";
import { EbookPictures } from "./ebook-pictures";

/**
 * The package holds `a.png` and `b.png` only. `a.png` is named twice and must still come out as
 * one address.
 */
const sources = "data:image/png,AA gone.png b.png https://x.example/a.png a.png drawing.svg".split(" ");

test("a picture that the book does not bring, or that a full device cannot keep, is left out", async () => {
  const xhtml = `<html><body>${sources.map((source) => `<img src="${source}"/>`).join("")}</body></html>`;
  const place = { contentChecksum: "", spineIndex: 0, spineHref: "one.xhtml", cfiBase: "epubcfi(/6/2)" };
  const chapter = readEbookChapterSource({ schemaVersion: 1, ...place, cues: [], xhtml });
  const book = zipSync({ "one.xhtml": strToU8(xhtml), "a.png": strToU8("a"), "b.png": strToU8("b") });
  const digest = async (bytes: Uint8Array) => sha256Hex(bytes);
  const { store } = createFakeFileStore();
  const files: typeof store = {
    ...store,
    async write(path, content) {
      // Picture files are named by the digest of their path, so this fails for `b.png` alone; the
      // package itself can still be cached.
      if (path.endsWith(`${sha256Hex("b.png")}.png`)) throw new Error("No space left on device");
      return store.write(path, content);
    },
  };
  const warning = jest.spyOn(console, "warn").mockImplementation();
  const addresses = await new EbookPictures({ files, digest }).load({
    package: { checksum: sha256Hex(book) },
    chapters: [{ path: "one.xhtml", xhtml }],
    paths: mapEbookImages(chapter).map(({ path }) => path),
    fetchPackage: async () => new Response(book as BodyInit),
  });
  expect([...addresses.keys()]).toEqual(["a.png"]);
  // The one warning is for the failed write. `gone.png` and `drawing.svg` are passed over without
  // any.
  expect(warning).toHaveBeenCalledTimes(1);
  warning.mockRestore();
});
