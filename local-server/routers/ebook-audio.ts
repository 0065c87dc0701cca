/*
 * Sells narrations of books by the chapter and serves their sound. A learner first asks for a
 * quote and hands its fingerprint to generate, which takes the credits and only notes the chapters
 * as ordered; the speech itself is made when list is called. There is one narration for each
 * document and voice, held in ctx.world.narrations.audios, and its chapters tell what has been
 * paid for. Listening places are kept apart, by learner.
 */
import { createHash, randomUUID } from "node:crypto";
import { z } from "zod";
import { ebookAudioEstimate } from "../../src/reader/narration/ebook-audio-estimate";
import { characterCount } from "../../src/reader/narration/ebook-audio-paragraphs";
import { ebookAudioVoice, ebookAudioVoices } from "../../src/reader/narration/ebook-audio-voices";
import { zavVoiceRates } from "../../src/server/credits/credits";
import { signedObjectUrl } from "../http/signed-urls";
import { narrationParagraphs, speakParagraph, spokenParagraph } from "../reader/narration";
import { storedBook } from "../reader/stored-books";
import type { Narration } from "../records/narrations";
import { recordsOf } from "../records/per-user";
import { requireCredits } from "../rules/ai-work";
import { chargeSpeech } from "../rules/credit-charges";
import { availableCredits, creditAccount } from "../rules/credits";
import { findDocument, requireFound } from "../rules/material-replies";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";

/** Those that the speech program at hand can tell apart. */
const offeredVoices = ebookAudioVoices.slice(0, 6).map(({ id, name }) => ({ id, name }));

/**
 * Gives the title along with the book, because generate names it in the charge.
 */
async function requireBook(context: LearnerContext, documentId: string) {
  const document = requireFound(findDocument(context, documentId));
  const book = await storedBook(document);
  if (!book) throw refusal("NOT_FOUND", "This document is no book");
  return { title: document.title, book };
}

type Book = Awaited<ReturnType<typeof requireBook>>["book"];

/**
 * Selected by document alone: a narration ordered by one learner is found for the others too.
 */
const narrationsOf = ({ world }: LearnerContext, documentId: string) =>
  world.narrations.audios.filter((audio) => audio.documentId === documentId);

/**
 * Chapter 3, paragraph 0 of the narration nar_x becomes nar_x_3_0.
 */
const paragraphId = (audio: Narration, spineIndex: number, index: number) =>
  `${audio.id}_${spineIndex}_${index}`;

async function narrationReply(context: LearnerContext, book: Book, audio: Narration) {
  const { id, voice } = audio;
  const paragraphs = audio.chapters.flatMap((chapter) => narrationParagraphs(book, chapter, voice));
  // Enough to listen to until the app asks again: the first paragraph is a mere heading.
  for (const paragraph of paragraphs.slice(0, 2)) {
    // Awaited, unlike the rest below, so these paragraphs are spoken before the reply is put
    // together.
    if (!(await spokenParagraph(voice, paragraph))) await speakParagraph(voice, paragraph);
  }
  // A learner who has not saved any place yet has no list here, and progress is then undefined.
  const place = context.world.narrations.places[context.user.id]?.find(({ audioId }) => audioId === id);
  return {
    id,
    voice,
    progress: place && {
      paragraphId: place.paragraphId,
      seconds: place.seconds,
      updatedAt: place.updatedAt,
    },
    paragraphs: await Promise.all(
      paragraphs.map(async (paragraph) => {
        const { spineIndex, index } = paragraph;
        const spoken = await spokenParagraph(voice, paragraph);
        // Started but not awaited: the paragraph goes out as active, without address or duration,
        // and a later list can pick up the finished sound.
        if (!spoken) void speakParagraph(voice, paragraph);
        return {
          id: paragraphId(audio, spineIndex, index),
          spineIndex,
          index,
          active: !spoken,
          ...(spoken && { url: signedObjectUrl(context, spoken.name), duration: spoken.duration }),
        };
      }),
    ),
  };
}

/**
 * The checksum names the edition the learner has seen, and chapters holds spine indexes. Repeated
 * ones are folded in the quote.
 */
const request = z.object({
  documentId: z.string(),
  contentChecksum: z.string(),
  chapters: z.array(z.int().min(0)).min(1),
  voice: ebookAudioVoice,
});

/** Counts only what is neither narrated nor under way; the fingerprint stands for exactly this work at this price. */
function quote(context: LearnerContext, book: Book, input: z.infer<typeof request>) {
  const { documentId, contentChecksum, chapters, voice } = input;
  // Comes first because spine indexes and text lengths hold for one edition only.
  if (contentChecksum !== book.contentChecksum) throw refusal("CONFLICT", "This book was updated");
  const lengths = (spineIndex: number) =>
    narrationParagraphs(book, spineIndex, voice).map(({ text }) => characterCount(text));
  // Only chapters ordered in the same voice count as done; another voice is new work.
  const ordered = narrationsOf(context, documentId).find((audio) => audio.voice === voice)?.chapters ?? [];
  // Gets the lengths of the whole book, the chapters wanted, and every paragraph of the ordered
  // chapters marked as under way, whether its sound exists already or not.
  const { amount } = ebookAudioEstimate(
    book.chapters.map(({ spineIndex }) => ({ spineIndex, characters: lengths(spineIndex) })),
    chapters,
    ordered.flatMap((spineIndex) =>
      lengths(spineIndex).map((_, index) => ({ spineIndex, index, audioSaved: false, active: true })),
    ),
  );
  // Asking for [2, 3, 3] when 3 is already ordered leaves [2].
  const missing = [...new Set(chapters)].filter((chapter) => !ordered.includes(chapter));
  // The order of the chapters goes into the fingerprint: [2, 4] and [4, 2] give different ones, so
  // generate must be sent the chapters in the same order as quote.
  const work = JSON.stringify([documentId, contentChecksum, voice, missing, amount]);
  return { missing, amount, fingerprint: createHash("sha256").update(work).digest("hex") };
}

export const ebookAudioRouter = router({
  list: protectedProcedure
    .input(z.object({ documentId: z.string() }))
    .query(async ({ ctx, input: { documentId } }) => {
      const { book } = await requireBook(ctx, documentId);
      // Narrations can be ordered only where credits are in use. Chapters without a paragraph to
      // speak are left out, and index is the spine index that quote and generate expect.
      return {
        contentChecksum: book.contentChecksum,
        enabled: ctx.world.credits.mode === "credits",
        generationChecksEdition: true,
        audios: await Promise.all(
          narrationsOf(ctx, documentId).map((audio) => narrationReply(ctx, book, audio)),
        ),
        chapters: book.chapters
          .filter(({ spineIndex }) => narrationParagraphs(book, spineIndex, "loongandy_v3").length > 0)
          .map(({ spineIndex }) => ({ index: spineIndex })),
        voices: offeredVoices,
      };
    }),

  saveProgress: protectedProcedure
    .input(
      z.object({
        documentId: z.string(),
        audioId: z.string(),
        paragraphId: z.string(),
        seconds: z.number().min(0),
      }),
    )
    .mutation(({ ctx, input: { documentId, audioId, paragraphId, seconds } }) => {
      requireFound(findDocument(ctx, documentId));
      if (!narrationsOf(ctx, documentId).some(({ id }) => id === audioId))
        throw refusal("NOT_FOUND", "There is no such narration");
      // The list must be the stored one itself, since the push below writes straight into it.
      const places = recordsOf(ctx.world.narrations.places, ctx.user.id, () => []);
      const place = { audioId, paragraphId, seconds, updatedAt: new Date(ctx.now()).toISOString() };
      // One place is kept for each narration, and the latest save replaces the former one.
      const known = places.find((each) => each.audioId === audioId);
      if (known) Object.assign(known, place);
      else places.push(place);
    }),

  quote: protectedProcedure.input(request).query(async ({ ctx, input }) => {
    const { book } = await requireBook(ctx, input.documentId);
    const { amount, fingerprint } = quote(ctx, book, input);
    return { amount, fingerprint };
  }),

  /** Takes the price of the quote once: with the chapter under way its fingerprint fits nothing any more. */
  generate: protectedProcedure
    .input(request.extend({ fingerprint: z.string() }))
    .mutation(async ({ ctx, input: { fingerprint, ...input } }) => {
      const { documentId, voice } = input;
      const { book, title } = await requireBook(ctx, documentId);
      // Nothing waits from here on: two requests at once must not both find the chapter missing.
      const { missing, amount, ...current } = quote(ctx, book, input);
      const at = new Date(ctx.now());
      const account = creditAccount(ctx.world.credits, ctx.user.id, at);
      // Browsers send a request again by themselves when its answer was lost.
      if (account.operations.some(({ requestId }) => requestId === fingerprint)) return;
      // Must follow the check for a repeated request. Once the first request has gone through, its
      // chapters are ordered and the fingerprint differs, so a mere repeat would otherwise end in
      // this conflict.
      if (fingerprint !== current.fingerprint)
        throw refusal("CONFLICT", "The price has changed. Check it again.");
      // Everything asked for is ordered already, so nothing is charged.
      if (missing.length === 0) return;
      requireCredits(ctx);
      // A balance equal to the price is enough.
      if (availableCredits(account, at) < amount)
        throw refusal("PAYMENT_REQUIRED", "Not enough available credits.", {
          appErrorCode: "INSUFFICIENT_CREDITS",
        });
      // The fingerprint becomes the requestId, which is what the check for repeats above looks
      // for.
      chargeSpeech(account, at, {
        requestId: fingerprint,
        label: `Narration of ${title}`,
        cost: amount,
        rateVersion: zavVoiceRates.version,
      });
      const audio = narrationsOf(ctx, documentId).find((each) => each.voice === voice);
      // No chapter can appear twice, since missing leaves out the ordered ones: [1, 4] and [2]
      // become [1, 2, 4]. The comparison is given because a plain sort would put 10 before 2.
      if (audio) audio.chapters = [...audio.chapters, ...missing].sort((a, b) => a - b);
      else
        ctx.world.narrations.audios.push({ id: `nar_${randomUUID()}`, documentId, voice, chapters: missing });
    }),
});
