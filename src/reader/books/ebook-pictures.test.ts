import { strToU8, zipSync } from "fflate";
import { sha256Hex } from "@/platform/digest";
import { createFakeFileStore } from "@/platform/fake-file-store";
import { EbookPictures } from "./ebook-pictures";

test("a picture that the book names but does not bring is left out", async () => {
  const xhtml = "<html/>";
  const book = zipSync({ "one.xhtml": strToU8(xhtml), "a.png": strToU8("a") });
  const digest = async (bytes: Uint8Array) => sha256Hex(bytes);
  const pictures = new EbookPictures({ files: createFakeFileStore().store, digest });
  const addresses = await pictures.load({
    package: { checksum: sha256Hex(book) },
    chapters: [{ path: "one.xhtml", xhtml }],
    paths: ["gone.png", "a.png", "drawing.svg"],
    fetchPackage: async () => new Response(book as BodyInit),
  });
  expect([...addresses.keys()]).toEqual(["a.png"]);
});
