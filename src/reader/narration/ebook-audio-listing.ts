import { z } from "zod";
import { listOf } from "@/model/list-of";

const progressSchema = z.object({
  paragraphId: z.string(),
  seconds: z.number().min(0),
  updatedAt: z.iso.datetime({ offset: true }),
});

const paragraphSchema = z.object({
  id: z.string(),
  /** A signed address. */
  url: z.string().nullish().catch(null),
  /** In seconds. */
  duration: z.number().nullish().catch(null),
  spineIndex: z.int(),
  index: z.int(),
  /** Whether it is being spoken just now. */
  active: z.boolean().catch(false),
});

const narrationSchema = z.object({
  id: z.string(),
  voice: z.string(),
  progress: progressSchema.nullish().catch(null),
  /** In the order of the book. */
  paragraphs: listOf(paragraphSchema),
});

/** What can be heard of a book, and what else could be narrated. */
export const ebookAudioListingSchema = z.object({
  contentChecksum: z.string(),
  enabled: z.boolean().catch(false),
  generationChecksEdition: z.boolean().catch(false),
  audios: listOf(narrationSchema),
  chapters: listOf(z.object({ index: z.int() })),
  voices: listOf(z.object({ id: z.string(), name: z.string() })),
});

export type EbookAudioListing = z.infer<typeof ebookAudioListingSchema>;
export type EbookNarration = EbookAudioListing["audios"][number];
type ListeningProgress = z.infer<typeof progressSchema>;

/** A paragraph that can be heard. */
export type EbookTrack = EbookNarration["paragraphs"][number] & { url: string; duration: number };

const isPlayable = (paragraph: EbookNarration["paragraphs"][number]): paragraph is EbookTrack =>
  Boolean(paragraph.url && paragraph.duration && paragraph.duration > 0);

export const playable = ({ paragraphs }: Pick<EbookNarration, "paragraphs">) => paragraphs.filter(isPlayable);

/** What is heard after a paragraph. One that is being spoken is waited for: nobody wants to miss a part of the story. */
export function followingTrack({ paragraphs }: Pick<EbookNarration, "paragraphs">, id: string) {
  const place = paragraphs.findIndex((paragraph) => paragraph.id === id);
  const next = paragraphs.slice(place + 1).find((paragraph) => isPlayable(paragraph) || paragraph.active);
  return next && (isPlayable(next) ? next : "soon");
}

const listenedAt = ({ progress }: EbookNarration) => (progress ? Date.parse(progress.updatedAt) : 0);

/** The narration that the learner chose, else the one listened to last. */
export function currentNarration({ audios }: EbookAudioListing, chosenId: string | undefined) {
  const narrations = audios.filter((audio) => playable(audio).length > 0);
  const latest = [...narrations].sort((a, b) => listenedAt(b) - listenedAt(a))[0];
  return { narrations, current: narrations.find(({ id }) => id === chosenId) ?? latest };
}

/** Where to go on: after the end of a paragraph it is the next one. Nothing before the first time and after the last paragraph. */
export function resumePlace(
  tracks: readonly EbookTrack[],
  progress: Omit<ListeningProgress, "updatedAt"> | null | undefined,
) {
  const stoppedAt = tracks.findIndex(({ id }) => id === progress?.paragraphId);
  const stopped = tracks[stoppedAt];
  if (!progress || !stopped) return undefined;
  if (progress.seconds < stopped.duration) return { track: stopped, seconds: progress.seconds };
  const next = tracks[stoppedAt + 1];
  return next && { track: next, seconds: 0 };
}

/** The chapter that can be narrated for the learner: the one they are reading, else the first. */
export function offeredChapter(listing: EbookAudioListing, reading: number) {
  const { enabled, generationChecksEdition, voices, chapters } = listing;
  if (!enabled || !generationChecksEdition || voices.length === 0) return undefined;
  return chapters.find(({ index }) => index === reading) ?? chapters[0];
}

/** Whether a voice has narrated chapters to their end, or is about to. */
export function isOrdered({ audios }: EbookAudioListing, order: { chapters: number[]; voice: string }) {
  const paragraphs = audios.flatMap((audio) => (audio.voice === order.voice ? audio.paragraphs : []));
  return order.chapters.every((chapter) => {
    const ordered = paragraphs.filter(({ spineIndex }) => spineIndex === chapter);
    return ordered.length > 0 && ordered.every(({ active, url }) => active || url);
  });
}
