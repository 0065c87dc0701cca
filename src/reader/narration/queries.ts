import { hashKey, queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { withinLimit } from "@/platform/signals";
import { mobileCreditKey, mobileQueryKeys } from "@/server/cache/query-keys";
import { usePolling } from "@/server/cache/use-polling";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { creatingOnce } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { readerManifestOptions } from "../books/ebook-reader-data";
import { contentsOf, currentEntry } from "../original/contents";
import { checkedManifest } from "../records/original-book";
import { type EbookAudioListing, ebookAudioListingSchema, isOrdered } from "./ebook-audio-listing";
import type { ListeningPlace } from "./listening-places";

/** One version of a book, for one learner. */
export type EbookEdition = { userId: string; documentId: string; checksum: string };

const generationPollMs = 5000;

const readListing = async (documentId: string, signal?: AbortSignal) =>
  ebookAudioListingSchema.parse(await trpcClient.ebookAudio.list.query({ documentId }, { signal }));

const listingQuery = ({ userId, documentId, checksum }: EbookEdition) =>
  queryOptions({
    queryKey: mobileQueryKeys.ebookAudio(userId, documentId, checksum),
    queryFn: ({ signal }) => readListing(documentId, signal),
    staleTime: 0,
    // It tells where the learner stopped: an old one would begin at an old place.
    gcTime: 0,
  });

export const isBeingNarrated = (listing?: EbookAudioListing) =>
  listing?.audios.some(({ paragraphs }) => paragraphs.some(({ active }) => active)) ?? false;

export const useEbookAudioListing = (edition: EbookEdition) =>
  useQuery({
    ...listingQuery(edition),
    refetchInterval: usePolling(generationPollMs, isBeingNarrated),
    // Learners listen with the screen locked, and the paragraph that follows may be spoken only now.
    refetchIntervalInBackground: true,
  });

/** What the book itself calls a chapter. The number that it has there is often another than its place among the files. */
export function useChapterTitle({ userId, documentId }: EbookEdition, chapter: number) {
  const { data } = useQuery({
    ...readerManifestOptions(userId, documentId, undefined),
    select(manifest) {
      const contents = contentsOf(checkedManifest(manifest, documentId), () => "");
      return contents[currentEntry(contents, chapter)]?.title;
    },
  });
  return data;
}

export const saveListeningPlace = (place: ListeningPlace) => trpcClient.ebookAudio.saveProgress.mutate(place);

export type GenerationRequest = {
  documentId: string;
  contentChecksum: string;
  chapters: number[];
  voice: string;
};

/** For what the learner watches a button for. */
const answerLimitMs = 12_000;

const quoteSchema = z.object({ amount: z.int().min(0), fingerprint: z.string() });

/** Asks for the price of narrating chapters. */
export const useNarrationQuote = () =>
  useSingleMutation({
    mutationFn: async (request: GenerationRequest) =>
      quoteSchema.parse(
        await withinLimit(answerLimitMs, (signal) => trpcClient.ebookAudio.quote.query(request, { signal })),
      ),
  });

/** Chapters are paid for also when the answer gets lost: the listing then shows them under way. */
const orderOnce = creatingOnce(
  (request: GenerationRequest & { fingerprint: string }) =>
    withinLimit(answerLimitMs, async (signal) => {
      await trpcClient.ebookAudio.generate.mutate(request, { signal });
      return true;
    }),
  async (request) => isOrdered(await readListing(request.documentId), request) || undefined,
  ({ documentId, chapters, voice }) => hashKey([documentId, chapters, voice]),
);

/** Has chapters narrated for the price of the quote. */
export function useGenerateNarration(edition: EbookEdition) {
  const client = useQueryClient();
  return useSingleMutation({
    mutationFn: orderOnce,
    // Also after a failure: the work may be under way all the same.
    onSettled: () =>
      Promise.all([
        client.invalidateQueries({ queryKey: listingQuery(edition).queryKey }),
        client.invalidateQueries({ queryKey: mobileCreditKey }),
      ]),
  });
}
