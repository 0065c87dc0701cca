/*
 * Finds collections and turns them into replies for one learner. A collection stores only the ids
 * of its material, and its type decides whether those ids are looked up as episodes or as
 * documents. Replies are built from the world's records on each call, so they show the material as
 * it is then.
 */
import type { MaterialKind } from "../../src/model/material-kind";
import type { Collection } from "../records/collections";
import type { LearnerContext } from "../trpc";
import {
  coverUrl,
  documentReply,
  episodeReply,
  findDocument,
  findEpisode,
  isFavorite,
} from "./material-replies";

export const holds = (type: Collection["type"]) =>
  type === "video" || type === "audio" ? ("episode" as const) : ("document" as const);

/** The learner's own collections that contain the material. */
export const collectionsHolding = ({ world, user }: LearnerContext, kind: MaterialKind, id: string) =>
  world.collections.filter(
    ({ ownerId, type, materialIds }) =>
      ownerId === user.id && holds(type) === kind && materialIds.includes(id),
  );

/**
 * A null owner marks a system collection, which every learner may open. Someone else's collection
 * gives undefined, just like an unknown id.
 */
export const findCollection = ({ world, user }: LearnerContext, id: string) =>
  world.collections.find(
    (collection) => collection.id === id && (collection.ownerId === null || collection.ownerId === user.id),
  );

/** The material that is still there, in the order of the collection. */
function members(context: LearnerContext, { type, materialIds }: Collection) {
  // An id that finds nothing becomes an empty list, which flatMap drops. The list can therefore be
  // shorter than itemCount, which counts the stored ids.
  if (holds(type) === "episode")
    return materialIds
      .flatMap((id) => findEpisode(context, id) ?? [])
      .map((item) => episodeReply(context, item));
  return materialIds
    .flatMap((id) => findDocument(context, id) ?? [])
    .map((item) => documentReply(context, item));
}

export function collectionReply(context: LearnerContext, collection: Collection, includeEpisodes: boolean) {
  // The owner and the raw ids are taken out so that the spread below does not send them.
  const { ownerId, materialIds, ...fields } = collection;
  return {
    ...fields,
    cover: coverUrl(context, collection),
    access: ownerId === null ? ("public" as const) : ("private" as const),
    ownerType: ownerId === null ? ("system" as const) : ("user" as const),
    canFavorite: ownerId === null,
    isFavorited: isFavorite(context, "collection", collection.id),
    itemCount: materialIds.length,
    ...(includeEpisodes && { episodes: members(context, collection) }),
  };
}
