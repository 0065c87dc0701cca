/*
 * Fills four sections with catalogue material that suits the learner: videos, podcasts, books and
 * other documents. The router splits the catalogue by type, best ranks and cuts each part, and the
 * winners become replies. Each section is worked out by itself, so the limits on length and on one
 * author hold per section.
 */
import type { MaterialKind } from "../../src/model/material-kind";
import { subtitleAssetLanguage } from "../../src/model/subtitle-languages";
import type { Episode, LibraryDocument } from "../records/catalogue";
import { documentReply, episodeReply, progressOf } from "../rules/material-replies";
import { settingsSoFar } from "../rules/own-language";
import { preferencesOf } from "../rules/own-preferences";
import { type LearnerContext, protectedProcedure, router } from "../trpc";

const sectionLength = 12;
const mostOfOneAuthor = 2;

/**
 * What fits the learner's levels and interests best, newest first among equals: in the language that they learn, and
 * nothing that is begun already.
 */
function best<Item extends Episode | LibraryDocument>(
  context: LearnerContext,
  kind: MaterialKind,
  items: Item[],
) {
  const { recommendedCefrLevels, interestTags } = preferencesOf(context);
  const language = subtitleAssetLanguage(settingsSoFar(context).targetLanguage);
  // A recommended level counts 2 and each shared interest 1. An item at such a level with one
  // shared tag scores 3, the same as one at another level with three shared tags, and then the
  // later update decides.
  const rank = ({ level, tags }: Item) =>
    (recommendedCefrLevels.some((one) => one === level) ? 2 : 0) +
    interestTags.filter((tag) => tags.includes(tag)).length;
  // The first filter makes a new array, so the sort does not reorder the catalogue. The author
  // limit comes before the cut to twelve, so that places it frees go to the next in rank.
  return items
    .filter((item) => item.language === language && !progressOf(context, kind, item.id))
    .sort((a, b) => rank(b) - rank(a) || b.updatedAt.localeCompare(a.updatedAt))
    .filter((item, index, ranked) => {
      // Counts the items by the same author that rank higher. Ranked authors A, A, B, A keep the
      // first three, as the last A already has two before it.
      const earlier = ranked.slice(0, index).filter(({ author }) => author === item.author);
      return earlier.length < mostOfOneAuthor;
    })
    .slice(0, sectionLength);
}

export const recommendationsRouter = router({
  list: protectedProcedure.query(({ ctx }) => {
    const { episodes, documents } = ctx.world.catalogue;
    const bestEpisodes = (type: Episode["type"]) =>
      best(
        ctx,
        "episode",
        episodes.filter((item) => item.type === type),
      ).map((item) => episodeReply(ctx, item));
    const bestDocuments = (books: boolean) =>
      best(
        ctx,
        "document",
        documents.filter((item) => (item.type === "book") === books),
      ).map((item) => documentReply(ctx, item));
    return {
      sections: {
        video: bestEpisodes("video"),
        podcast: bestEpisodes("audio"),
        books: bestDocuments(true),
        documents: bestDocuments(false),
      },
    };
  }),
});
