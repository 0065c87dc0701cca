import { z } from "zod";
import { learningLanguageSchema } from "@/model/learning-languages";

/** The address that stays valid: without credentials, text directives and in-page anchors. */
export function webPageUrl(address: string) {
  const url = new URL(address);
  if (url.protocol !== "http:" && url.protocol !== "https:") throw new Error("Unsupported page URL");
  url.username = "";
  url.password = "";
  const fragment = url.hash.split(":~:")[0] ?? "";
  // Some applications keep the page itself in the fragment.
  url.hash = /^#!?\//.test(fragment) ? fragment : "";
  return url.href;
}

export const webPageUrlSchema = z
  .string()
  .max(2048)
  .refine((text) => /^https?:\/\//i.test(text) && URL.canParse(text), {
    message: "Expected HTTP(S) URL",
    abort: true,
  })
  .transform(webPageUrl)
  .pipe(z.string().max(2048));

export const webSelectionKindSchema = z.enum(["word", "phrase", "sentence"]);

const pathStep = /^[a-z][a-z0-9-]*:nth-child\([1-9][0-9]*\)$/;

/** Finds a saved selection again on its page. Offsets count UTF-16 code units in the sentence. */
export const webSelectionLocatorSchema = z
  .strictObject({
    version: z.literal(1),
    quote: z.string().trim().min(1).max(4000),
    prefix: z.string().max(128),
    suffix: z.string().max(128),
    sentence: z.string().trim().min(1).max(6000),
    start: z.int().min(0),
    end: z.int().min(1),
    blockPath: z
      .string()
      .max(2000)
      .refine((path) => path === "" || path.split(" > ").every((step) => pathStep.test(step))),
    blockHash: z.string().max(64),
  })
  .refine(
    ({ start, end, quote, sentence }) =>
      end > start && end - start === quote.length && sentence.includes(quote),
    "Invalid selection range",
  );
export type WebSelectionLocator = z.infer<typeof webSelectionLocatorSchema>;

const selectionFields = z.strictObject({
  pageUrl: webPageUrlSchema,
  title: z.string().max(500),
  kind: webSelectionKindSchema,
  language: z.string().min(2).max(35).default("en"),
  translation: z.string().max(20_000).optional(),
  translationLanguage: learningLanguageSchema.optional(),
  contextDictionaryId: z.string().min(1).optional(),
  contextTranslation: z.string().trim().min(1).max(20_000).optional(),
  locator: webSelectionLocatorSchema,
});

const longestQuote = { word: 200, phrase: 500, sentence: 4000 };
const fitsItsKind = ({ kind, locator }: z.infer<typeof selectionFields>) =>
  locator.quote.length <= longestQuote[kind];
const tooLong = "Selection is too long for this type";

export const saveWebSelectionSchema = selectionFields.refine(fitsItsKind, tooLong);
export const savedWebSelectionSchema = selectionFields
  .extend({ sourceId: z.string(), itemId: z.string() })
  .refine(fitsItsKind, tooLong);

type QuoteContext = { before: string; after: string };

/** The text around each place of the sentence where the quote stands with the page text that was saved beside it. */
function matchingContexts({ quote, sentence, prefix, suffix }: WebSelectionLocator) {
  const contexts: QuoteContext[] = [];
  for (let at = sentence.indexOf(quote); at >= 0; at = sentence.indexOf(quote, at + 1)) {
    const before = sentence.slice(0, at);
    const after = sentence.slice(at + quote.length);
    if (prefix.endsWith(before.slice(-128)) && suffix.startsWith(after.slice(0, 128)))
      contexts.push({ before, after });
  }
  return contexts;
}

// A hyphen separates the parts of a text directive.
const directiveText = (text: string) => encodeURIComponent(text).replaceAll("-", "%2D");

/** The link that opens a page, and scrolls to the selection when its place is beyond doubt. */
export function webSelectionHref(pageUrl: string, locator?: WebSelectionLocator | null) {
  const url = webPageUrl(pageUrl);
  const contexts = locator ? matchingContexts(locator) : [];
  const context = contexts[0];
  if (!locator || !context || contexts.length > 1) return url;
  const before = context.before.trim();
  const after = context.after.trim();
  return [
    url,
    url.includes("#") ? "" : "#",
    ":~:text=",
    before && `${directiveText(before)}-,`,
    directiveText(locator.quote),
    after && `,-${directiveText(after)}`,
  ].join("");
}
