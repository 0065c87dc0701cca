import { z } from "zod";
import { cefrLevelSchema } from "../../src/model/cefr-levels";
import { contentTagAssignmentLimit } from "../../src/model/content-tags";
import type { LearnerProgress } from "../records/progress";
import { type LearnerContext, refusal } from "../trpc";
import { coverUrl } from "./material-replies";

/** What can be changed about episodes and documents alike. */
export const editInput = z.object({
  id: z.string(),
  level: cefrLevelSchema.nullish(),
  /** Absent: they stay as they are. */
  tags: z.array(z.string()).max(contentTagAssignmentLimit).optional(),
  /** Of a picture that was just uploaded. */
  coverObjectKey: z.string().optional(),
});

type Own = { id: string; ownerId: string; cover: string | null };

export function requireOwn<Item extends Own>({ user }: LearnerContext, items: Item[], id: string): Item {
  const item = items.find((candidate) => candidate.id === id && candidate.ownerId === user.id);
  if (!item) throw refusal("NOT_FOUND", "There is no such material of yours");
  return item;
}

/** Editors send back the address that they were given, which names no new picture. */
export function changedCover(
  context: LearnerContext,
  item: Pick<Own, "id" | "cover">,
  address: string | null,
  objectKey?: string,
) {
  if (objectKey) return objectKey;
  return address === coverUrl(context, item) ? item.cover : address || null;
}

/** The learner's own collections of this kind that hold the material are from now on exactly these. */
export function placeInCollections(
  { world, user, now }: LearnerContext,
  material: string,
  collectionIds: string[],
) {
  for (const collection of world.collections.filter(({ ownerId }) => ownerId === user.id)) {
    const holds = collection.materialIds.includes(material);
    if (holds === collectionIds.includes(collection.id)) continue;
    collection.materialIds = holds
      ? collection.materialIds.filter((id) => id !== material)
      : [...collection.materialIds, material];
    collection.updatedAt = new Date(now()).toISOString();
  }
}

/** Takes the material out of the list and out of everything that refers to it. */
export function deleteOwn<Item extends Own & { processingWorkflow: { status: string } | null }>(
  context: LearnerContext,
  { items, kind, id }: { items: Item[]; kind: LearnerProgress["kind"]; id: string },
) {
  const item = requireOwn(context, items, id);
  if (kind === "document" && item.processingWorkflow?.status === "processing")
    throw refusal("CONFLICT", "The document is still being processed");
  items.splice(items.indexOf(item), 1);
  placeInCollections(context, id, []);
  const progress = context.world.progress[context.user.id];
  const place = progress?.findIndex((saved) => saved.kind === kind && saved.id === id) ?? -1;
  if (place >= 0) progress?.splice(place, 1);
}
