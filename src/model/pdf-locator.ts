import { z } from "zod";

const fraction = z.number().min(0).max(1);
const extent = z.number().positive().max(1);
/** Sums of page fractions go a little past the edge. */
const edge = 1.000001;

/** A quoted passage on a page of a PDF. */
export const pdfLocatorSchema = z.object({
  checksum: z.string().min(1).max(256),
  pageNumber: z.int().min(1).max(100_000),
  quote: z.string().trim().min(1).max(10_000),
  prefix: z.string().max(128).nullable(),
  suffix: z.string().max(128).nullable(),
  /** In fractions of the page. */
  rects: z
    .array(
      z
        .object({ x: fraction, y: fraction, width: extent, height: extent })
        .refine(({ x, y, width, height }) => x + width <= edge && y + height <= edge, "Beyond the page"),
    )
    .min(1)
    .max(64),
});
export type PdfLocator = z.infer<typeof pdfLocatorSchema>;
