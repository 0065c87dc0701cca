import { z } from "zod";

/** A SHA-256 digest in lower-case hexadecimal digits. */
export const ebookChecksumSchema = z.string().regex(/^[0-9a-f]{64}$/);

/** An EPUB canonical fragment identifier in its wrapped form, on one line. */
export const ebookCfiSchema = z
  .string()
  .max(16_384)
  .regex(/^epubcfi\(.+\)$/);

/** A place in one processed version of a book. */
export const ebookLocatorSchema = z.object({
  kind: z.literal("epub"),
  contentChecksum: ebookChecksumSchema,
  cfi: ebookCfiSchema,
});

export type EbookLocator = z.infer<typeof ebookLocatorSchema>;
