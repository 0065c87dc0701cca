// Not run by the app: settings of the browser extension, which the account's record holds too.

import { z } from "zod";
import { productDomains } from "@/platform/build-settings";
import {
  readingActionSchema,
  readingSceneActionsSchema,
  readingToolbarActionsSchema,
  readingToolbarCountSchema,
} from "./reading-actions";
import { webPageUrlSchema } from "./web-selection";

/** "*.example.com" for a domain with everything below it, else the origin of one site; null for any other text. */
function normalizeSite(text: string) {
  const wildcard = text.startsWith("*.");
  const address = wildcard ? `https://${text.slice(2)}` : text.includes("://") ? text : `https://${text}`;
  if (!URL.canParse(address)) return null;
  const { protocol, hostname, origin, username, password, port, pathname, search, hash } = new URL(address);
  if (username || password || (protocol !== "http:" && protocol !== "https:")) return null;
  if (!wildcard) return origin;
  // The URL parser has already put the host in lower case, so "*.Example.com." becomes
  // "*.example.com".
  const domain = hostname.replace(/\.$/, "");
  // A wildcard stands for whole hosts, so "*.example.com/news" is refused rather than cut short.
  const more = port || pathname !== "/" || search || hash;
  return more || !/^[a-z0-9.-]+$/.test(domain) ? null : `*.${domain}`;
}

export const browserReadingSiteSchema = z
  .string()
  .trim()
  .min(1)
  .max(2048)
  .transform((text, context) => {
    const site = normalizeSite(text);
    if (site) return site;
    context.addIssue("Enter an HTTP(S) website or a wildcard domain such as *.example.com");
    return z.NEVER;
  });

export const browserReadingSettingsSchema = z.strictObject({
  enabled: z.boolean(),
  showFloatingAssistant: z.boolean().optional(),
  toolbarCount: readingToolbarCountSchema.optional(),
  readingToolbarActions: readingToolbarActionsSchema.optional(),
  editingToolbarActions: readingToolbarActionsSchema.optional(),
  readingActions: readingSceneActionsSchema.optional(),
  editingActions: readingSceneActionsSchema.optional(),
  /** The older form: which actions are on. */
  enabledActions: z
    .array(readingActionSchema)
    .max(readingActionSchema.options.length)
    .refine((list) => new Set(list).size === list.length)
    .optional(),
  disabledSites: z
    .array(browserReadingSiteSchema)
    .max(200)
    .transform((sites) => [...new Set(sites)]),
});
export type BrowserReadingSettings = z.infer<typeof browserReadingSettingsSchema>;

export const defaultBrowserReadingSettings: BrowserReadingSettings = {
  enabled: true,
  disabledSites: productDomains.map((domain) => `*.${domain}`),
};

/**
 * Expects sites as the schema returns them, and throws when `pageUrl` is no absolute URL.
 */
export function isReadingSiteDisabled(sites: readonly string[], pageUrl: string) {
  const { hostname, origin } = new URL(pageUrl);
  // The leading dot lets "*.example.com" match both example.com and news.example.com, but not
  // notexample.com.
  const host = `.${hostname.replace(/\.$/, "")}`;
  return sites.some((site) => (site.startsWith("*.") ? host.endsWith(site.slice(1)) : site === origin));
}

export const browserPageSchema = z.object({
  pageUrl: webPageUrlSchema,
  title: z.string().trim().min(1).max(500),
  text: z.string().trim().min(1).max(200_000),
});

/** The most characters of one translation request. */
export const articleTranslationBatchMaxLength = 5000;

const paragraphs = (longest: number) => z.array(z.string().trim().min(1).max(longest)).min(1).max(200);
/**
 * Adds up lengths after trimming, in UTF-16 units.
 */
const inAll = (limit: number) => (list: string[]) =>
  list.reduce((sum, { length }) => sum + length, 0) <= limit;

/**
 * Count and length alone would let through 200 × 5000 characters, a million; the sum stops at
 * 100,000.
 */
export const articleTranslationParagraphsSchema = paragraphs(5000).refine(inAll(100_000));
/**
 * One paragraph of the greatest length fills a batch exactly, so a paragraph valid above never has
 * to be split.
 */
export const articleTranslationBatchSchema = paragraphs(5000).refine(inAll(articleTranslationBatchMaxLength));
/**
 * A translation may be three times as long as the longest source paragraph, and the total has no
 * limit of its own.
 */
export const articleTranslationResultSchema = paragraphs(15_000);
