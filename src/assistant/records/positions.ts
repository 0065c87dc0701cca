import { z } from "zod";
import { cutText } from "@/model/cut-text";
import { ebookLocatorSchema } from "@/model/ebook-locator";
import { pdfLocatorSchema } from "@/model/pdf-locator";
import { trimmedTimeZoneSchema } from "@/model/statistics-input";

/** The longest text that goes along with a question, in code units. */
export const zavExcerptLength = 4000;

const excerptKind = z.enum(["word", "phrase", "sentence"]);

/** Where the learner is in the material, and what they see or quote there. */
export const zavPositionSchema = z.object({
  /** Names the material, as `zavReferenceSource` does. */
  sourceRef: z.string().min(1).max(150).optional(),
  pageNumber: z.int().min(1).optional(),
  timeZone: trimmedTimeZoneSchema.optional(),
  /** A section of a document, or the place of a chapter in its book. */
  sectionIndex: z.int().min(0).optional(),
  /** Seconds. */
  currentTime: z.number().min(0).optional(),
  excerpt: z.string().max(zavExcerptLength).optional(),
  excerptKind: excerptKind.optional(),
  /** The sentence that a quoted word or phrase stands in. */
  excerptSourceSentence: z.string().max(zavExcerptLength).optional(),
  ebookLocator: ebookLocatorSchema.optional(),
  pdfLocator: pdfLocatorSchema.optional(),
});
export type ZavPosition = z.infer<typeof zavPositionSchema>;

export const zavSelectedExcerptSchema = z.object({
  kind: excerptKind,
  text: z.string().min(1).max(zavExcerptLength),
  sourceSentence: z.string().max(zavExcerptLength).optional(),
});
type ZavSelectedExcerpt = z.infer<typeof zavSelectedExcerptSchema>;

type ZavQuotedExcerptPart = { type: "data-zav-quoted-excerpt"; data: string | ZavSelectedExcerpt };

/**
 * The quotation at the head of a question. What merely stood in view goes along as context and is not quoted: such a
 * position names its material, and no kind of excerpt.
 */
export function zavQuotedExcerptPart(position: ZavPosition | undefined): ZavQuotedExcerptPart | undefined {
  if (!position?.excerpt?.trim()) return undefined;
  const text = cutText(position.excerpt, zavExcerptLength);
  const selected = zavSelectedExcerptSchema.safeParse({
    kind: position.excerptKind,
    text,
    sourceSentence: position.excerptSourceSentence,
  });
  if (!selected.success && position.sourceRef) return undefined;
  return { type: "data-zav-quoted-excerpt", data: selected.data ?? text };
}

export const readZavQuotedExcerpt = (data: unknown): ZavSelectedExcerpt | undefined =>
  typeof data === "string" ? { kind: "sentence", text: data } : zavSelectedExcerptSchema.safeParse(data).data;
