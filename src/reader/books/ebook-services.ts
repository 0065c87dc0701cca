/*
 * Binds the chapter reader to the app's file digest and cached files; the picture store is made
 * once, when the module loads, and shared by all calls.
 */
import { fileDigest } from "@/platform/file-digest";
import { cacheFiles } from "@/platform/file-store";
import { type MobileEbookLoadOptions, readEbookChapters } from "./ebook-chapters";
import { EbookPictures } from "./ebook-pictures";

/** What books are read with in the running app. */
const ebookServices = {
  digest: fileDigest,
  pictures: new EbookPictures({ files: cacheFiles, digest: fileDigest }),
};

export const loadMobileEbookChapters = (
  manifest: unknown,
  documentId: string,
  options: MobileEbookLoadOptions,
) => readEbookChapters(manifest, documentId, options, ebookServices);
