import { ebookLocatorSchema } from "./ebook-locator";
import { pdfLocatorSchema } from "./pdf-locator";

/** Addresses carry a place in a book or PDF as JSON. Anything else gives nothing. */
export function readZavLocator(text: string | undefined) {
  if (!text) return undefined;
  try {
    const value: unknown = JSON.parse(text);
    return ebookLocatorSchema.safeParse(value).data ?? pdfLocatorSchema.safeParse(value).data;
  } catch {
    return undefined;
  }
}
