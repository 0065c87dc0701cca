import { z } from "zod";
import type { MaterialKind } from "@/model/material-kind";
import type { PlaybackCue, PlaybackData } from "@/playback/records/playback-record";
import { documentSourceSectionSchema } from "@/reader/records/document-artifacts";

/** For a copy that is there and cannot be opened. */
export const damagedCopyText = "下载的内容已损坏，请删除后重新下载。";

const mediaExtensions = "mp4 m4v mov mp3 m4a wav aac flac ogg webm".split(" ");
const mediaName = new RegExp(`^media\\.(${mediaExtensions.join("|")})$`);

/** The last suffix of the address's path decides, where it names a kind of media. */
export function offlineMediaName(url: string, mediaKind: PlaybackData["mediaKind"]) {
  const extension = /\.([^./]+)$/.exec(url.replace(/[?#].*$/s, ""))?.[1]?.toLowerCase() ?? "";
  const fallback = mediaKind === "video" ? "mp4" : "mp3";
  return `media.${mediaExtensions.includes(extension) ? extension : fallback}`;
}

const summary = {
  version: z.literal(1),
  id: z.string(),
  title: z.string(),
  /** Milliseconds since the epoch. */
  downloadedAt: z.number(),
};
const episode = { ...summary, kind: z.literal("episode") };
const document = { ...summary, kind: z.literal("document") };

/** The small file from which a copy is listed. */
export const offlineSummarySchema = z.discriminatedUnion("kind", [z.object(episode), z.object(document)]);
export type OfflineMaterialSummary = z.infer<typeof offlineSummarySchema>;

const serverRecord = z.record(z.string(), z.unknown());

const cue: z.ZodType<PlaybackCue> = z.object({
  id: z.string(),
  startMs: z.number().nullable(),
  endMs: z.number().nullable(),
  text: z.string(),
  translation: z.string().nullable(),
  savedSentenceId: z.string().nullable(),
  isSavedSentence: z.boolean(),
  savedWords: z.array(z.string()),
});

const text = z.string().nullable();
const highlights = z.object({
  summary: z.string(),
  translatedSummary: text,
  highlights: z.array(
    z.object({
      time: z.number(),
      title: z.string(),
      description: z.string(),
      translatedTitle: text,
      translatedDescription: text,
    }),
  ),
});

/** A whole copy, apart from its large files. */
export const offlineMaterialSchema = z.discriminatedUnion("kind", [
  z.object({
    ...episode,
    // It becomes part of a path.
    mediaName: z.string().regex(mediaName),
    /** What the player showed. The rest of it follows from the server's record. */
    playback: z.object({
      episode: serverRecord,
      subtitleCues: z.array(cue),
      translationLanguage: text,
      highlights: highlights.nullable().catch(null),
    }),
  }),
  z.discriminatedUnion("format", [
    z.object({
      ...document,
      format: z.literal("text"),
      document: serverRecord,
      sections: z.array(documentSourceSectionSchema),
    }),
    /** The package and the chapters are files beside it; the manifest is checked when they are read. */
    z.object({ ...document, format: z.literal("epub"), document: serverRecord, manifest: z.unknown() }),
  ]),
]);
export type OfflineMaterial = z.infer<typeof offlineMaterialSchema>;
export type OfflineMaterialOf<Kind extends MaterialKind> = Extract<OfflineMaterial, { kind: Kind }>;

/** How the server's record names the learner's place. */
export const progressFields = { episode: "playbackProgress", document: "progress" } as const;
