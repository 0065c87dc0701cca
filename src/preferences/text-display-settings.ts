// Not run by the app: how the server checks the looks of texts. The app takes its types from here.

import { z } from "zod";
import { learningLanguageSchema } from "@/model/learning-languages";

/**
 * These lists are constant so that the schemas below accept exactly these words and the inferred
 * types name them; a word added here is accepted by each schema that uses the list.
 */
export const readerWidths = ["narrow", "medium", "wide"] as const;
export const readerFonts = ["sans", "humanist-sans", "serif", "song", "kai"] as const;
export const readerTextAlignments = ["left", "justify"] as const;
export const readerParagraphSpacings = ["compact", "standard", "relaxed"] as const;
export const readerTranslationStyles = ["marked", "plain"] as const;

/** Per cent of the font size. */
const lineHeight = z.int().min(140).max(210).multipleOf(10);

/**
 * All four fields are required and unknown keys are rejected. A line height of 150 passes, 155
 * does not.
 */
export const transcriptFormatSchema = z.strictObject({
  fontSize: z.int().min(12).max(24),
  lineHeight,
  font: z.enum(readerFonts),
  translationStyle: z.enum(readerTranslationStyles),
});
export type TranscriptFormat = z.infer<typeof transcriptFormatSchema>;

/**
 * Shares line height, fonts and translation styles with transcripts, but its smallest font size is
 * 15 instead of 12.
 */
export const readerFormatSchema = z.strictObject({
  fontSize: z.int().min(15).max(24),
  lineHeight,
  width: z.enum(readerWidths),
  font: z.enum(readerFonts),
  textAlign: z.enum(readerTextAlignments),
  paragraphSpacing: z.enum(readerParagraphSpacings),
  translationStyle: z.enum(readerTranslationStyles),
});

const fontFamily = z.enum(["serif", "sans-serif"]).nullable();
/**
 * Has no default here, so that the patch can use it as it is.
 */
const pageLayout = z.enum(["single", "double"]);

/**
 * Here the line height is a factor from 1 to 3, not a percentage, and may be null. A missing page
 * layout becomes "double".
 */
export const ebookReaderSettingsSchema = z.strictObject({
  mode: z.enum(["original", "bilingual", "translation"]),
  translationStyle: z.enum(readerTranslationStyles).optional(),
  translationScale: z.number().min(0.5).max(1.5).optional(),
  translationFontFamily: fontFamily.optional(),
  scale: z.number().min(0.5).max(3),
  pageLayout: pageLayout.default("double"),
  fontFamily,
  lineHeight: z.number().min(1).max(3).nullable(),
  theme: z.enum(["publisher", "light", "dark", "sepia"]),
  translationLanguage: learningLanguageSchema,
});
/**
 * The type after parsing, so the page layout is present in it.
 */
export type EbookReaderSettings = z.infer<typeof ebookReaderSettingsSchema>;

/** Without defaults: a patch changes what it names and nothing else. */
export const ebookReaderPatchSchema = ebookReaderSettingsSchema.extend({ pageLayout }).partial();
