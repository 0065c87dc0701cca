/*
 * Describes the manifest of a book version and fetches the files it names. `ebookArtifacts` hands
 * `SignedFiles` the first manifest and, if possible, a way to renew it; each fetch supplies a
 * function that finds the address in a given manifest. Whatever is renewed is compared with the
 * first manifest, so addresses may change but the files behind them may not.
 */
import { z } from "zod";
import { ebookChecksumSchema } from "@/model/ebook-locator";
import { ebookTocSchema } from "@/reader/records/ebook-toc";
import { SignedFiles } from "@/server/storage/signed-files";

/**
 * `objectKey` and `checksum` tell which file it is, while `url` is only the present way to it and
 * may differ after a renewal.
 */
const signedResource = z.object({
  objectKey: z.string().min(1),
  checksum: ebookChecksumSchema,
  url: z.url(),
});
export type EbookSignedResource = z.infer<typeof signedResource>;

/** Where the server keeps one version of a book, with addresses that work for a while. */
export const ebookReaderManifestSchema = z.object({
  documentId: z.string().min(1),
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  layout: z.enum(["reflowable", "pre-paginated"]),
  toc: ebookTocSchema.nullish(),
  targetLanguage: z.string().nullable(),
  translationPolicyChecksum: ebookChecksumSchema.nullable(),
  translationUnavailable: z.boolean(),
  package: signedResource,
  chapters: z
    .array(
      z.object({
        spineIndex: z.int().min(0),
        spineHref: z.string().min(1),
        cfiBase: z.string().startsWith("epubcfi("),
        cues: signedResource,
        translation: signedResource
          .extend({ translationPolicyChecksum: ebookChecksumSchema.nullish() })
          .nullable(),
      }),
    )
    .min(1),
});
export type EbookReaderManifest = z.infer<typeof ebookReaderManifestSchema>;

/**
 * A function and not a resource, so that the same choice can be made again in a renewed manifest.
 * It may find nothing, as with a chapter that has no translation.
 */
export type SelectArtifact = (manifest: EbookReaderManifest) => EbookSignedResource | null | undefined;

/**
 * All four must be equal in a renewed manifest. A book without a translation policy passes as
 * well, since `null` equals `null`.
 */
const sameVersion = ["documentId", "contentChecksum", "cueSetChecksum", "translationPolicyChecksum"] as const;

/** Downloads the files of one version of a book. */
export function ebookArtifacts(first: EbookReaderManifest, refreshManifest?: () => Promise<unknown>) {
  async function renew() {
    const renewed = ebookReaderManifestSchema.parse(await refreshManifest?.());
    if (sameVersion.some((field) => renewed[field] !== first[field])) {
      throw new Error("EPUB 版本已变化，请重新打开书籍。");
    }
    return renewed;
  }
  // Without `refreshManifest` no `renew` is passed at all; calling it would only fail when `parse`
  // receives `undefined`.
  const files = new SignedFiles(first, { renew: refreshManifest && renew });

  const fetch = (select: SelectArtifact, signal?: AbortSignal) => {
    const expected = select(first);
    // Compares the file with the one in the first manifest before giving its address. If the first
    // one had no such file, `expected` is missing and this throws, whatever the other manifest
    // offers.
    const addressIn = (manifest: EbookReaderManifest) => {
      const resource = select(manifest);
      if (
        !resource ||
        resource.objectKey !== expected?.objectKey ||
        resource.checksum !== expected.checksum
      ) {
        throw new Error("EPUB 资源版本已变化，请重新打开书籍。");
      }
      return resource.url;
    };
    return files.fetch(addressIn, { signal });
  };
  return { fetch };
}
