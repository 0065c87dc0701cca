import { z } from "zod";
import { zavExcerptLength } from "./positions";

/** The address without what could identify the reader or name a place in the page. */
export function browserSourceUrl(address: string) {
  const url = new URL(address);
  if (!/^https?:$/.test(url.protocol)) throw new Error("Unsupported page URL");
  url.username = "";
  url.password = "";
  url.hash = "";
  return url.href;
}

function isSanitized(address: string) {
  try {
    return browserSourceUrl(address) === address;
  } catch {
    return false;
  }
}

/** What a question quotes from a web page: a stranger's text, never the learner's own words. */
export const zavBrowserContextSchema = z
  .strictObject({
    version: z.literal(1),
    kind: z.enum(["selection", "page"]),
    url: z.string().max(2048).refine(isSanitized, "Expected a sanitized HTTP(S) URL"),
    title: z.string().max(500),
    text: z.string().trim().min(1).max(20_000),
    capturedAt: z.iso.datetime({ offset: true }),
    truncated: z.boolean(),
  })
  .refine(({ kind, text }) => kind === "page" || text.length <= zavExcerptLength, {
    path: ["text"],
    message: "Selection is too long",
  });
export type ZavBrowserContext = z.infer<typeof zavBrowserContextSchema>;
