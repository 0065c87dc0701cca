/*
 * Looks up material for a learner and shapes it into replies for the app. The finders give
 * undefined for an unknown id and for another learner's own material alike, and requireFound turns
 * that into a NOT_FOUND refusal. The replies leave out the storage fields and add this learner's
 * favourites and progress, so they hold for one learner only.
 */
import type { MaterialKind } from "../../src/model/material-kind";
import type { Episode, LibraryDocument } from "../records/catalogue";
import type { Favorite } from "../records/favorites";
import type { OwnDocument, OwnEpisode } from "../records/own-material";
import type { LearnerProgress } from "../records/progress";
import { type LearnerContext, refusal } from "../trpc";

/**
 * A learner without a list of favourites simply has none.
 */
export const isFavorite = ({ world, user }: LearnerContext, kind: Favorite["kind"], id: string) =>
  world.favorites[user.id]?.some((favorite) => favorite.kind === kind && favorite.id === id) ?? false;

export const progressOf = ({ world, user }: LearnerContext, kind: LearnerProgress["kind"], id: string) =>
  world.progress[user.id]?.find((progress) => progress.kind === kind && progress.id === id);

/** Everybody's material and the learner's own. */
export function findEpisode({ world, user }: LearnerContext, id: string): Episode | OwnEpisode | undefined {
  // The learner's own episode comes first and would hide one in the catalogue with the same id.
  const own = world.ownMaterial.episodes.find((item) => item.id === id && item.ownerId === user.id);
  return own ?? world.catalogue.episodes.find((item) => item.id === id);
}

export function findDocument(
  { world, user }: LearnerContext,
  id: string,
): LibraryDocument | OwnDocument | undefined {
  const own = world.ownMaterial.documents.find((item) => item.id === id && item.ownerId === user.id);
  return own ?? world.catalogue.documents.find((item) => item.id === id);
}

/**
 * The check makes the compiler ask for a finder for every kind of material while each keeps its
 * exact type.
 */
export const findMaterial = { episode: findEpisode, document: findDocument } satisfies Record<
  MaterialKind,
  unknown
>;

export function requireFound<Item>(item: Item | undefined): Item {
  if (!item) throw refusal("NOT_FOUND", "There is no such material");
  return item;
}

/** Pictures are public: their addresses are not signed and stay the same as long as the picture does. */
export function coverUrl(
  { origin }: { origin: string },
  { id, cover }: { id: string; cover: string | null },
) {
  // "generic-files/a.png" is served under /public/. Web addresses and paths under
  // /collection-covers/ stay as they are, and everything else, null included, leads to /covers/
  // with the material's id.
  if (cover?.startsWith("generic-files/")) return `${origin}/public/${cover}`;
  return cover && /^(https?:|\/collection-covers\/)/.test(cover) ? cover : `${origin}/covers/${id}`;
}

/** The page of the web app that shows the material. */
export const materialHref = (material: Episode | LibraryDocument) =>
  "name" in material
    ? `/library/episode/${material.type === "video" ? "video" : "podcast"}/${material.id}`
    : `/library/${material.type === "book" ? "books" : "documents"}/${material.id}`;

/** Learners may name media that lie elsewhere. */
export const outsideMedia = (episode: Episode | OwnEpisode) =>
  ("downloadUrl" in episode && episode.downloadUrl) || null;

export function episodeReply(context: LearnerContext, episode: Episode) {
  // The names with an underscore are taken out only to keep them from the reply.
  const { media: _media, subtitles: _subtitles, author, ownerId, ...fields } = episode;
  const progress = progressOf(context, "episode", episode.id);
  // The cover has to follow the spread, because the fields still hold the stored value that it
  // replaces. Only material without an owner can be a favourite.
  return {
    ...fields,
    artist: author,
    cover: coverUrl(context, episode),
    isFavorited: isFavorite(context, "episode", episode.id),
    canFavorite: ownerId === null,
    progress: progress ? { progressPercent: progress.percent } : null,
  };
}

export function documentReply(context: LearnerContext, document: LibraryDocument) {
  // Unlike in an episode's reply, the stored cover is removed here, since the address goes by the
  // name coverUrl. Progress is called percent here and progressPercent there.
  const { material: _material, cover: _cover, ownerId, ...fields } = document;
  const progress = progressOf(context, "document", document.id);
  return {
    ...fields,
    coverUrl: coverUrl(context, document),
    isFavorited: isFavorite(context, "document", document.id),
    canFavorite: ownerId === null,
    progress: progress ? { percent: progress.percent } : null,
  };
}
