/*
 * Decides who may change a collection, which materials fit into it and which collections hold a
 * given material. A collection's type fixes the kind, episode or document, and the material's own
 * type then has to match more closely: video or audio, book or document.
 */
import type { MaterialKind } from "../../src/model/material-kind";
import type { Collection } from "../records/collections";
import { type LearnerContext, refusal } from "../trpc";
import { collectionsHolding, findCollection, holds } from "./collection-replies";
import { findDocument, findEpisode, findMaterial, isFavorite, requireFound } from "./material-replies";

/**
 * The lookup goes through requireFound first, so FORBIDDEN is meant for a collection that exists
 * but has another owner.
 */
export function requireOwnCollection(context: LearnerContext, id: string): Collection {
  const collection = requireFound(findCollection(context, id));
  if (collection.ownerId !== context.user.id) throw refusal("FORBIDDEN", "This collection is not yours");
  return collection;
}

export const touch = ({ now }: LearnerContext, collection: Collection) => {
  collection.updatedAt = new Date(now()).toISOString();
};

/** The type of a collection that can hold the material. */
function collectionTypeFor(context: LearnerContext, kind: MaterialKind, id: string): Collection["type"] {
  if (kind === "episode") return requireFound(findEpisode(context, id)).type === "video" ? "video" : "audio";
  return requireFound(findDocument(context, id)).type === "book" ? "book" : "document";
}

/** What may be put into the collection: the learner's own material and public favorites, of its type. */
export function manageableMaterials(context: LearnerContext, collection: Collection) {
  const { world, user } = context;
  const kind = holds(collection.type);
  const { episodes, documents } = world.ownMaterial;
  const own = (kind === "episode" ? episodes : documents).filter(({ ownerId }) => ownerId === user.id);
  const favorites = (world.favorites[user.id] ?? []).filter((favorite) => favorite.kind === kind);
  // An id can be the learner's own, a favorite and already added; the Set keeps it once, at its
  // first place. Own material thus comes first, then favorites, then what else the collection
  // holds.
  const ids = [
    ...new Set([...own.map(({ id }) => id), ...favorites.map(({ id }) => id), ...collection.materialIds]),
  ];
  const find = findMaterial[kind];
  return ids.flatMap((id) => {
    const item = find(context, id);
    const added = collection.materialIds.includes(id);
    // Material already in the collection is listed even if its type doesn't match, so it doesn't
    // vanish from view. A missing item is dropped first, because collectionTypeFor puts its own
    // lookup through requireFound.
    if (!item || (!added && collectionTypeFor(context, kind, id) !== collection.type)) return [];
    return { item, added, mine: item.ownerId === user.id, publicFavorite: isFavorite(context, kind, id) };
  });
}

export const membershipsOf = (context: LearnerContext, kind: MaterialKind, id: string) => ({
  type: collectionTypeFor(context, kind, id),
  collectionIds: collectionsHolding(context, kind, id).map((collection) => collection.id),
});
