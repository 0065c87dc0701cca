import { z } from "zod";
import { aiModelDescriptor } from "@/model/ai-model-descriptor";
import { ebookCfiSchema, ebookChecksumSchema } from "@/model/ebook-locator";
import { ebookTocSchema } from "./ebook-toc";

export const ebookProcessorVersion = "canonical-epub-v2";
export const ebookSegmentationVersion = "dom-sentences-inline-links-v3";
/** The revision of the page renderer that the original layout is shown with. */
export const foliateRevision = "78914aef4466eb960965702401634c2cb348e9b1";
export const ebookReadingModes = ["original", "bilingual", "translation"] as const;

const text = z.string().min(1);
const spineIndex = z.int().min(0);
/** The path of a chapter's document in the package. */
const spineHref = text;

/** One stored file of a book. */
export const ebookObjectSchema = z.object({ objectKey: text, checksum: ebookChecksumSchema });

/** Stands in a text for an element that translation carries over as it is, or for one end of a link. */
const protectedMarker = z.object({
  token: z.string().regex(/^⟦epub:[0-9a-f]{64}:\d+⟧$/),
  elementCfi: ebookCfiSchema,
  edge: z.enum(["open", "close"]).optional(),
});
export type EbookProtectedMarker = z.infer<typeof protectedMarker>;

export const ebookTranslationInputSchema = z.object({ text, markers: z.array(protectedMarker).min(1) });

/** One sentence of a chapter. */
export const ebookCueSchema = z.object({
  cueKey: ebookChecksumSchema,
  spineIndex,
  spineHref,
  containerCfi: ebookCfiSchema,
  rangeCfi: ebookCfiSchema,
  text,
  translationInput: ebookTranslationInputSchema.optional(),
  kind: z.enum(["heading", "paragraph", "list", "table", "link"]),
});
export type EbookCue = z.infer<typeof ebookCueSchema>;

export const ebookCueChapterSchema = z.object({
  schemaVersion: z.literal(1),
  contentChecksum: ebookChecksumSchema,
  spineIndex,
  spineHref,
  cfiBase: ebookCfiSchema,
  cues: z.array(ebookCueSchema),
});

/** A chapter as both readers download it: its sentences and the document they were cut from. */
export const ebookCanonicalChapterSchema = ebookCueChapterSchema.extend({ xhtml: text });
export type EbookCanonicalChapter = z.infer<typeof ebookCanonicalChapterSchema>;

/** Whether it is the chapter that a manifest has announced, and of the same version of the book. */
export const isAnnouncedChapter = (
  chapter: EbookCanonicalChapter,
  contentChecksum: string,
  announced: Pick<EbookCanonicalChapter, "spineIndex" | "spineHref" | "cfiBase"> | undefined,
) =>
  chapter.contentChecksum === contentChecksum &&
  chapter.spineIndex === announced?.spineIndex &&
  chapter.spineHref === announced.spineHref &&
  chapter.cfiBase === announced.cfiBase;

export const ebookTranslationChapterSchema = z.object({
  schemaVersion: z.literal(1),
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  translationPolicyChecksum: ebookChecksumSchema,
  targetLanguage: text,
  spineIndex,
  translations: z.array(z.object({ cueKey: ebookChecksumSchema, text })),
});
export type EbookTranslationChapter = z.infer<typeof ebookTranslationChapterSchema>;

/** What a translation was made with. */
export const ebookTranslationPolicySchema = z.object({
  provider: text,
  providerIdentity: ebookChecksumSchema.optional(),
  fallback: aiModelDescriptor.optional(),
  model: text,
  promptVersion: text,
  sourceLanguage: text,
  targetLanguage: text,
  segmentationVersion: text,
  contextVersion: text,
  parameters: z.record(z.string(), z.union([z.string(), z.number(), z.boolean(), z.null()])),
});
export type EbookTranslationPolicy = z.infer<typeof ebookTranslationPolicySchema>;

export const ebookTranslationManifestSchema = z.object({
  schemaVersion: z.literal(1),
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  translationPolicyChecksum: ebookChecksumSchema,
  targetLanguage: text,
  chapters: z.array(
    ebookObjectSchema.extend({ spineIndex, translationPolicyChecksum: ebookChecksumSchema.optional() }),
  ),
});

/** One processed version of a book. */
export const ebookReleaseSchema = z.object({
  schemaVersion: z.literal(1),
  documentId: text,
  contentChecksum: ebookChecksumSchema,
  cueSetChecksum: ebookChecksumSchema,
  processorVersion: z.literal(ebookProcessorVersion),
  sourceFileChecksum: ebookChecksumSchema,
  language: text,
  layout: z.enum(["reflowable", "pre-paginated"]),
  package: ebookObjectSchema,
  toc: ebookTocSchema.optional(),
  chapters: z
    .array(
      ebookObjectSchema.extend({
        spineIndex,
        spineHref,
        cfiBase: ebookCfiSchema,
        wordCount: z.int().min(0),
        audioStatistics: z.record(z.string(), z.array(z.int().min(0))).optional(),
      }),
    )
    .min(1),
  translations: z.array(
    ebookObjectSchema.extend({ targetLanguage: text, translationPolicyChecksum: ebookChecksumSchema }),
  ),
});

/** Another version of the book was put in place while this one was being made. */
export class EbookActivationConflictError extends Error {
  override readonly name = "EbookActivationConflictError";
}
