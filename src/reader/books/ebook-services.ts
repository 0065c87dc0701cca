import { fileDigest } from "@/platform/file-digest";
import { cacheFiles } from "@/platform/file-store";
import { EbookPictures } from "./ebook-pictures";

/** What books are read with in the running app. */
export const ebookServices = {
  digest: fileDigest,
  pictures: new EbookPictures({ files: cacheFiles, digest: fileDigest }),
};
