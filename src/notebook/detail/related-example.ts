import type { Href } from "expo-router";
import { z } from "zod";
import { mobileZavEnabled } from "@/platform/build-flags";
import { webSelectionHref, webSelectionLocatorSchema } from "@/preferences/web-selection";
import { documentPlaceHref, documentPlaceSchema, episodePlaceHref } from "../note-source-places";

const text = z.string().nullish().catch(undefined);
const seconds = z.number().nullish().catch(undefined);

/** A sentence in which the learner met a saved word. */
export const relatedExampleSchema = documentPlaceSchema.extend({
  id: z.string(),
  /** The word stands between double braces. */
  sentence: z.string(),
  translation: text,
  /** The part of speech of the word in this sentence. */
  pos: text,
  title: text,
  webUrl: text,
  webLocator: webSelectionLocatorSchema.nullish().catch(undefined),
  episodeId: text,
  startTime: seconds,
  endTime: seconds,
  documentFormat: text,
  zavSessionId: text,
  chatMessageId: text,
  /** The place that it was saved from. */
  sourceId: text,
  /** The stored meaning that brought it, where it has no place. */
  contextId: text,
});
export type NoteRelatedExample = z.infer<typeof relatedExampleSchema>;

/** Where the original opens: a screen of the app, or a page in the system's browser. */
export type ExampleOriginal = { href: Href } | { webUrl: string };

export function originalOf(example: NoteRelatedExample): ExampleOriginal | undefined {
  const { sentence, episodeId, startTime, endTime, documentId, documentFormat } = example;
  const { zavSessionId: sessionId, chatMessageId: messageId, sourceId, webUrl } = example;
  if (episodeId) return { href: episodePlaceHref(episodeId, startTime, endTime) };
  if (documentId && documentFormat !== "pdf")
    return { href: documentPlaceHref({ ...example, documentId, pdfLocator: undefined }, sentence) };
  if (mobileZavEnabled && sessionId && messageId)
    return { href: { pathname: "/zav", params: { sessionId, messageId, ...(sourceId && { sourceId }) } } };
  return webUrl ? { webUrl } : undefined;
}

/** The page, scrolled to the sentence where its place is beyond doubt. Throws for anything but a web page. */
export const webOriginal = (webUrl: string, { webLocator }: NoteRelatedExample) =>
  webSelectionHref(webUrl, webLocator);
