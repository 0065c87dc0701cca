import type { Href } from "expo-router";
import { z } from "zod";
import { mobileZavEnabled } from "@/platform/build-flags";

const text = z.string().nullish().catch(undefined);
const seconds = z.number().nullish().catch(undefined);
/** Checked by the reader, which knows what it can open. */
const locator = z.looseObject({}).nullish().catch(undefined);

/** Where in a document a passage stands. */
export const documentPlaceSchema = z.object({
  documentId: text,
  documentSectionId: text,
  ebookLocator: locator,
  pdfLocator: locator,
});
type DocumentPlace = z.infer<typeof documentPlaceSchema>;

/** One place that a note was saved from. */
export const noteSourceSchema = documentPlaceSchema.extend({
  id: z.string(),
  /** "zav": a reply of the assistant. "context": a sentence without material. */
  sourceType: text,
  sourceTitle: text,
  sourceText: text,
  episodeId: text,
  sourceStartTime: seconds,
  sourceEndTime: seconds,
  zavSessionId: text,
  chatMessageId: text,
});
export type NoteSourceLocation = z.infer<typeof noteSourceSchema>;

const filled = (params: Record<string, string | null | undefined>) =>
  Object.fromEntries(Object.entries(params).filter(([, value]) => value)) as Record<string, string>;

/** Saved sentences mark the learned word with double braces, which no material has. */
export const withoutWordMarks = (sentence: string) => sentence.replace(/\{\{|\}\}/g, "");

/** Opens the reader at a passage. Without a locator the reader looks for the text itself. */
export function documentPlaceHref(
  place: DocumentPlace & { documentId: string },
  passage?: string | null,
): Href {
  const { documentId, documentSectionId, ebookLocator, pdfLocator } = place;
  return {
    pathname: "/reader",
    params: filled({
      id: documentId,
      sectionId: documentSectionId,
      ebookLocator: ebookLocator && JSON.stringify(ebookLocator),
      pdfLocator: pdfLocator && JSON.stringify(pdfLocator),
      sourceText: ebookLocator || pdfLocator ? undefined : passage && withoutWordMarks(passage),
    }),
  };
}

/** Plays a line of an episode. */
export const episodePlaceHref = (
  episodeId: string,
  start: number | null | undefined,
  end: number | null | undefined,
): Href => ({
  pathname: "/playback",
  params: filled({ id: episodeId, t: start?.toString(), end: end?.toString() }),
});

/** The way back to where a note was saved, if there is one. */
export function noteSourceLink(source: NoteSourceLocation): { label: string; href: Href } | undefined {
  const { id, zavSessionId, chatMessageId, documentId, episodeId } = source;
  if (mobileZavEnabled && zavSessionId && chatMessageId) {
    const params = { sessionId: zavSessionId, messageId: chatMessageId, sourceId: id };
    return { label: "打开来源位置", href: { pathname: "/zav", params } };
  }
  if (documentId)
    return { label: "打开来源位置", href: documentPlaceHref({ ...source, documentId }, source.sourceText) };
  if (!episodeId) return undefined;
  const { sourceStartTime, sourceEndTime } = source;
  return { label: "播放来源片段", href: episodePlaceHref(episodeId, sourceStartTime, sourceEndTime) };
}
