import { z } from "zod";

/** The offsets of cues count UTF-16 code units of a block's text as `normalizeDocumentText` writes it. */
export const documentTextOffsetEncoding = "normalized-visible-text-v1";

export const documentSourceArtifactVersion = 1;
export const documentCueArtifactVersion = 2;
export const documentTranslationArtifactVersion = 1;
export const documentAudioArtifactVersion = 1;
export const documentManifestVersion = 2;
export const translatedPdfProcessorVersion = "translated-pdf-v5";

/** A SHA-256 digest in lower-case hexadecimal digits. */
const checksum = z.string().regex(/^[0-9a-f]{64}$/);
const id = z.string().min(1);
const count = z.int().min(0);
const offsetEncoding = z.literal(documentTextOffsetEncoding);

const sectionEntry = z.strictObject({ sectionId: id, orderIndex: count, objectKey: id, checksum });
const countedSectionEntry = sectionEntry.extend({ cueCount: count });

const manifest = {
  version: z.literal(documentManifestVersion),
  documentId: id,
  processorVersion: id,
  sectionCount: count,
};

/**
 * A document is a family of records in the object storage: a manifest and one record for each section, once with the
 * text, once with its sentences, and once for each language with their translations.
 */
export const documentSourceManifestSchema = z.strictObject({
  ...manifest,
  sourceSetChecksum: checksum,
  wordCount: count,
  sections: z.array(sectionEntry),
});
export type DocumentSourceManifest = z.infer<typeof documentSourceManifestSchema>;

export const documentSourceSectionSchema = z.strictObject({
  version: z.literal(documentSourceArtifactVersion),
  documentId: id,
  sectionId: id,
  orderIndex: count,
  title: z.string().nullable(),
  pageStart: count.nullable(),
  pageEnd: count.nullable(),
  sourceLocator: z.string().nullable(),
  sourceChecksum: checksum.nullable(),
  contentHtml: z.string(),
  contentText: z.string(),
});
export type DocumentSourceSection = z.infer<typeof documentSourceSectionSchema>;

/** One sentence or title; saved sentences and translations refer to it by its key. */
export const documentCueSchema = z
  .strictObject({
    key: checksum,
    blockId: id,
    kind: z.enum(["title", "sentence"]),
    text: z.string().min(1),
    startOffset: count,
    endOffset: z.int().min(1),
  })
  .refine(({ startOffset, endOffset }) => endOffset > startOffset, {
    path: ["endOffset"],
    message: "Cue endOffset must be greater than startOffset",
  });
export type DocumentCue = z.infer<typeof documentCueSchema>;

export const documentCueManifestSchema = z.strictObject({
  ...manifest,
  sourceLanguage: id,
  sourceSetChecksum: checksum,
  cueSetChecksum: checksum,
  offsetEncoding,
  cueCount: count,
  sections: z.array(countedSectionEntry),
});

export const documentCueSectionSchema = z
  .strictObject({
    version: z.literal(documentCueArtifactVersion),
    documentId: id,
    sectionId: id,
    orderIndex: count,
    sourceChecksum: z.string().nullable(),
    sourceSetChecksum: checksum,
    cueSetChecksum: checksum,
    offsetEncoding,
    cues: z.array(documentCueSchema),
  })
  .superRefine(({ cues }, context) => {
    const ends = new Map<string, number>();
    for (const [index, { blockId, startOffset, endOffset }] of cues.entries()) {
      const end = ends.get(blockId) ?? 0;
      if (startOffset < end)
        context.addIssue({
          code: "custom",
          path: ["cues", index, "startOffset"],
          message: "Cues in the same block must be ordered and non-overlapping",
        });
      ends.set(blockId, Math.max(end, endOffset));
    }
  });
export type DocumentCueSection = z.infer<typeof documentCueSectionSchema>;

export const documentTranslationManifestSchema = z.strictObject({
  ...manifest,
  sourceCueSetChecksum: checksum,
  targetLanguage: id,
  translationSetChecksum: checksum,
  modelName: z.string().nullable(),
  cueCount: count,
  sections: z.array(countedSectionEntry),
});

export const documentTranslationSectionSchema = z.strictObject({
  version: z.literal(documentTranslationArtifactVersion),
  documentId: id,
  sectionId: id,
  orderIndex: count,
  sourceCueSetChecksum: checksum,
  targetLanguage: id,
  /** By the keys of the cues. */
  cueTranslations: z.record(z.string(), z.string()),
  blockTranslations: z.record(z.string(), z.string()),
});
export type DocumentTranslationSection = z.infer<typeof documentTranslationSectionSchema>;

/** Some sentences on their way to a translation, and the sound of a text: the server's own, which the app never reads. */
export const documentTranslationBatchSchema = z.strictObject({
  version: z.literal(1),
  batchIndex: count,
  cueStart: count,
  cueEnd: count,
  sourceTextChecksum: checksum,
  sourceCueSetChecksum: checksum,
  translations: z.record(z.string(), z.string()),
});

export const documentAudioManifestSchema = z.strictObject({
  version: z.literal(documentManifestVersion),
  documentId: id,
  cueSetChecksum: checksum,
  language: id,
  voice: z.strictObject({
    provider: id,
    voiceId: id,
    voiceHash: id,
    settings: z.record(z.string(), z.unknown()),
  }),
  durationMs: count,
  chunks: z.array(z.strictObject({ objectKey: id, durationMs: count })),
  cues: z.array(z.strictObject({ cueKey: checksum, chunkIndex: count, startMs: count, endMs: count })),
});
