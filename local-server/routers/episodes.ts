/*
 * Lists and serves catalogue episodes and lets learners add, edit and delete episodes of their
 * own. Both lists filter, sort and cut out a page before they build replies, so replies are made
 * for the shown page alone. The learners' episodes share one array in the world, which is why
 * reading filters by ownerId and editing starts with requireOwn. Creating and editing take the
 * same basic fields, and both hand the chosen collections to placeInCollections.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { cefrLevelSchema } from "../../src/model/cefr-levels";
import { contentTagAssignmentLimit } from "../../src/model/content-tags";
import { signedObjectUrl } from "../http/signed-urls";
import type { Episode } from "../records/catalogue";
import { episodeSummaries } from "../records/episode-summaries";
import { collectionsHolding } from "../rules/collection-replies";
import { episodeFilters, episodeTypes, matches } from "../rules/material-filters";
import { episodeReply, findEpisode, outsideMedia, progressOf, requireFound } from "../rules/material-replies";
import { changedCover, deleteOwn, editInput, placeInCollections, requireOwn } from "../rules/own-material";
import { paged, pageInput, sorted, sortInput } from "../rules/paging";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

const listInput = pageInput.extend({ filters: episodeFilters.optional(), sort: sortInput });

/**
 * What creating and editing both take. The name is trimmed before its length is checked, so a name
 * of blanks is refused.
 */
const episodeFields = {
  name: z.string().trim().min(1),
  subtitle: z.string(),
  artist: z.string(),
  description: z.string(),
  cover: z.string().nullable(),
  coverObjectKey: z.string().optional(),
  collectionIds: z.array(z.string()),
};

/**
 * Gives each language a pair of addresses of which one is filled and the other null: a name ending
 * in ".srt" fills srtUrl, any other name fills url. An episode without subtitles gives an empty
 * object.
 */
function subtitleUrls(context: LearnerContext, { subtitles }: Episode) {
  return Object.fromEntries(
    Object.entries(subtitles).map(([language, name]) => {
      const url = signedObjectUrl(context, name);
      return [language, name.endsWith(".srt") ? { url: null, srtUrl: url } : { url, srtUrl: null }];
    }),
  );
}

export const episodesRouter = router({
  list: protectedProcedure.input(listInput).query(({ ctx, input }) => {
    const found = ctx.world.catalogue.episodes.filter((episode) => matches(episode, input.filters));
    // The rest of the paged result goes into the reply beside the list, so whatever paged tells
    // about the page reaches the client unchanged.
    const { list, ...page } = paged(sorted(found, input.sort), input);
    return { ...page, list: list.map((episode) => episodeReply(ctx, episode)) };
  }),

  get: protectedProcedure
    .input(z.object({ id: z.string(), signedMedia: z.boolean().optional() }))
    .query(({ ctx, input }) => {
      const episode = requireFound(findEpisode(ctx, input.id));
      const progress = progressOf(ctx, "episode", episode.id);
      // Media with a stored name get a signed address. Episodes from createMine have null here and
      // so take the address from outsideMedia.
      const media = episode.media ? signedObjectUrl(ctx, episode.media) : outsideMedia(episode);
      // One address fills two fields: downloadUrl, and either videoUrl or audioUrl by the
      // episode's type, with the other one null. Progress without a position is reported as 0 ms,
      // whereas no progress at all is null, so a client can tell the two apart.
      return {
        ...episodeReply(ctx, episode),
        videoUrl: episode.type === "video" ? media : null,
        audioUrl: episode.type === "video" ? null : media,
        downloadUrl: media,
        subtitles: subtitleUrls(ctx, episode),
        subtitleUrl: null,
        highlights: episodeSummaries[episode.id] ?? null,
        playbackProgress: progress
          ? {
              positionMs: progress.positionMs ?? 0,
              progressPercent: progress.percent,
              updatedAt: progress.updatedAt,
              progressCheckpoint: progress.progressCheckpoint ?? null,
            }
          : null,
      };
    }),

  listMine: protectedProcedure.input(listInput).query(({ ctx, input }) => {
    // The array holds the episodes of all learners, so the owner check must stay in this filter.
    const own = ctx.world.ownMaterial.episodes.filter(
      (episode) => episode.ownerId === ctx.user.id && matches(episode, input.filters),
    );
    const { list, ...page } = paged(sorted(own, input.sort), input);
    return {
      ...page,
      list: list.map((episode) => ({
        ...episodeReply(ctx, episode),
        collections: collectionsHolding(ctx, "episode", episode.id).map(({ id }) => ({ id })),
      })),
    };
  }),

  /** An episode whose media lie at an address that the learner gives. */
  createMine: protectedProcedure
    .input(
      z.object({
        ...episodeFields,
        type: z.enum(episodeTypes),
        downloadUrl: z.string().trim().min(1),
        sourceUrl: z.string(),
        duration: z.int().min(0),
        language: z.string(),
        level: cefrLevelSchema,
        tags: z.array(z.string()).max(contentTagAssignmentLimit),
      }),
    )
    .mutation(({ ctx, input }) => {
      // These four are taken out because they are stored under another name, need a choice first
      // or belong to the collections. What remains in fields goes into the record as it came.
      const { artist, cover, coverObjectKey, collectionIds, ...fields } = input;
      // Without its dashes the UUID leaves 32 hexadecimal digits after the prefix.
      const id = `epi_${randomUUID().replaceAll("-", "")}`;
      const date = new Date(ctx.now()).toISOString();
      // An uploaded cover wins over a cover address, and an empty address becomes null. The
      // episode is ready at once, with no media name and no subtitles, as the learner gives just
      // an address.
      ctx.world.ownMaterial.episodes.push({
        ...fields,
        id,
        ownerId: ctx.user.id,
        author: artist,
        cover: coverObjectKey ?? (cover || null),
        media: null,
        subtitles: {},
        status: "ready",
        processingWorkflow: null,
        createdAt: date,
        updatedAt: date,
      });
      // Comes after the push, so the episode is already stored when its id goes into collections.
      placeInCollections(ctx, id, collectionIds);
      return { id };
    }),

  updateMine: protectedProcedure.input(editInput.extend(episodeFields)).mutation(({ ctx, input }) => {
    // Level and tags differ when an edit leaves them out: a missing level becomes null and clears
    // the old one, while missing tags keep those of the episode.
    const { id, artist, cover, coverObjectKey, collectionIds, level = null, tags, ...fields } = input;
    // Must come before the changes below, since it picks the episode out of everyone's material
    // for this learner.
    const episode = requireOwn(ctx, ctx.world.ownMaterial.episodes, id);
    placeInCollections(ctx, id, collectionIds);
    // The arguments are worked out before anything is assigned, so changedCover still sees the
    // episode with its old cover.
    Object.assign(episode, fields, {
      author: artist,
      level,
      tags: tags ?? episode.tags,
      cover: changedCover(ctx, episode, cover, coverObjectKey),
      updatedAt: new Date(ctx.now()).toISOString(),
    });
  }),

  deleteMine: protectedProcedure
    .input(z.object({ id: z.string() }))
    .mutation(({ ctx, input: { id } }) =>
      deleteOwn(ctx, { items: ctx.world.ownMaterial.episodes, kind: "episode", id }),
    ),
});
