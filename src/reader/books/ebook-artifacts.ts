import { z } from "zod";
import { ebookChecksumSchema } from "@/model/ebook-locator";
import { throwIfAborted, waitWithSignal } from "@/platform/signals";
import { ebookTocSchema } from "@/reader/records/ebook-toc";
import { mediaReadUrlIsCurrent } from "@/server/storage/media-urls";
import { isNetworkFailure } from "@/server/transport/network-failure";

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

export type SelectArtifact = (manifest: EbookReaderManifest) => EbookSignedResource | null | undefined;

const sameVersion = ["documentId", "contentChecksum", "cueSetChecksum", "translationPolicyChecksum"] as const;

/** Downloads the files of one version of a book. Addresses that ran out are renewed once, for all who wait. */
export class EbookArtifacts {
  private current: EbookReaderManifest;
  private renewal: Promise<void> | undefined;

  constructor(
    private readonly first: EbookReaderManifest,
    private readonly refreshManifest?: () => Promise<unknown>,
  ) {
    this.current = first;
  }

  async fetch(select: SelectArtifact, signal?: AbortSignal): Promise<Response> {
    const url = select(this.current)?.url;
    if (this.refreshManifest && url && !mediaReadUrlIsCurrent(url)) await this.renew(signal);
    const used = this.current;
    try {
      const response = await this.download(select, signal);
      const isRefused = response.status === 401 || response.status === 403;
      if (!this.refreshManifest || !isRefused) return response;
      // An unread body keeps its connection busy. Not awaited: its failure concerns nobody.
      response.body?.cancel().catch(() => {});
    } catch (error) {
      throwIfAborted(signal);
      // Browsers report a refusal without CORS headers as a network failure.
      if (!this.refreshManifest || !isNetworkFailure(error, signal)) throw error;
    }
    if (this.current === used) await this.renew(signal);
    return this.download(select, signal);
  }

  private async download(select: SelectArtifact, signal?: AbortSignal) {
    throwIfAborted(signal);
    const resource = select(this.current);
    const expected = select(this.first);
    if (!resource || resource.objectKey !== expected?.objectKey || resource.checksum !== expected.checksum) {
      throw new Error("EPUB 资源版本已变化，请重新打开书籍。");
    }
    // The signature is the permission: an object store must never see the learner's session.
    return fetch(resource.url, { credentials: "omit", signal });
  }

  /** Belongs to the book, not to the one who asked first: that one may give up while others wait. */
  private renew(signal?: AbortSignal) {
    this.renewal ??= this.readManifest().finally(() => {
      this.renewal = undefined;
    });
    return waitWithSignal(this.renewal, signal);
  }

  private async readManifest() {
    const renewed = ebookReaderManifestSchema.parse(await this.refreshManifest?.());
    if (sameVersion.some((field) => renewed[field] !== this.first[field])) {
      throw new Error("EPUB 版本已变化，请重新打开书籍。");
    }
    this.current = renewed;
  }
}
