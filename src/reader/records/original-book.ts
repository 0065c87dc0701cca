import { z } from "zod";
import { ebookChecksumSchema } from "@/model/ebook-locator";
import { ebookArchiveLimits } from "./ebook-archive";
import { validateEbookObjectReference } from "./ebook-objects";
import { ebookTocSchema } from "./ebook-toc";

const text = z.string().min(1);
const layout = z.enum(["reflowable", "pre-paginated"]);
const spineIndex = z.int().min(0);
const chapterPlace = { spineIndex, spineHref: text, cfiBase: z.string().startsWith("epubcfi(") };

function isPlainWebAddress(address: string) {
  if (!URL.canParse(address)) return false;
  const { protocol, username, password } = new URL(address);
  return /^https?:$/.test(protocol) && !username && !password;
}

const signedResource = z.object({
  objectKey: text,
  checksum: ebookChecksumSchema,
  url: z.string().refine(isPlainWebAddress, "Unsupported EPUB resource URL"),
});
export type OriginalArtifactResource = z.infer<typeof signedResource>;

/** Where the server keeps one version of a book, as the original layout needs it. */
export const originalEbookManifestSchema = z.object({
  documentId: text,
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  layout,
  /** The addresses work until then. */
  expiresAt: z.iso.datetime(),
  toc: ebookTocSchema.nullish(),
  package: signedResource,
  chapters: z
    .array(z.object({ ...chapterPlace, cues: signedResource }))
    .min(1)
    .max(ebookArchiveLimits.entries),
});
export type OriginalEbookManifest = z.infer<typeof originalEbookManifestSchema>;

/** What the page that draws a book learns of it: everything but where its bytes come from. */
export const originalEbookDescriptorSchema = z.strictObject({
  documentId: text,
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  packageChecksum: ebookChecksumSchema,
  layout,
  toc: ebookTocSchema.nullable(),
  chapters: z
    .array(z.strictObject({ ...chapterPlace, checksum: ebookChecksumSchema }))
    .min(1)
    .max(ebookArchiveLimits.entries),
});
export type OriginalEbookDescriptor = z.infer<typeof originalEbookDescriptorSchema>;

/** The whole package, or the record of one chapter. */
export const originalArtifactRequestSchema = z.discriminatedUnion("kind", [
  z.strictObject({ kind: z.literal("package") }),
  z.strictObject({ kind: z.literal("chapter"), index: spineIndex }),
]);
export type OriginalArtifactRequest = z.infer<typeof originalArtifactRequestSchema>;

/** Two manifests are of the same version of a book exactly when their descriptors have the same JSON text. */
export const originalEbookDescriptor = (manifest: OriginalEbookManifest): OriginalEbookDescriptor => ({
  documentId: manifest.documentId,
  contentChecksum: manifest.contentChecksum,
  cueSetChecksum: manifest.cueSetChecksum,
  packageChecksum: manifest.package.checksum,
  layout: manifest.layout,
  toc: manifest.toc ?? null,
  chapters: manifest.chapters.map(({ spineIndex, spineHref, cfiBase, cues }) => ({
    spineIndex,
    spineHref,
    cfiBase,
    checksum: cues.checksum,
  })),
});

/** Reads a manifest that must belong to the document, and lead to files of that document only. */
export function checkedManifest(raw: unknown, documentId: string): OriginalEbookManifest {
  const manifest = originalEbookManifestSchema.parse(raw);
  if (manifest.documentId !== documentId) throw new Error("EPUB manifest belongs to another document");
  validateEbookObjectReference(documentId, manifest.package, "epub");
  const hrefs = new Set<string>();
  for (const [index, { spineIndex, spineHref, cues }] of manifest.chapters.entries()) {
    if (spineIndex !== index || hrefs.has(spineHref)) {
      throw new Error("EPUB manifest chapter inventory is invalid");
    }
    hrefs.add(spineHref);
    validateEbookObjectReference(documentId, cues, "json");
  }
  return manifest;
}
