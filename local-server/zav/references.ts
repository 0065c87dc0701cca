/*
 * Works out which materials a conversation references and gives them their titles for the reply. A
 * title doubles as the proof that the learner can open the material: adding one without a title is
 * refused. Neither function changes the conversation; the caller stores the list that it gets
 * back.
 */
import {
  type ZavMaterialReference,
  zavConversationReferenceLimit,
  zavReferenceKey,
} from "../../src/assistant/records/references";
import type { Conversation } from "../records/conversations";
import { findDocument, findEpisode, requireFound } from "../rules/material-replies";
import { type LearnerContext, refusal } from "../trpc";

const titleOf = (context: LearnerContext, { type, id }: ZavMaterialReference) =>
  type === "episode" ? findEpisode(context, id)?.name : findDocument(context, id)?.title;

/** Takes out before it adds; a material that is there already keeps its place. */
export function changedReferences(
  context: LearnerContext,
  references: ZavMaterialReference[],
  add: ZavMaterialReference[],
  remove: ZavMaterialReference[] = [],
) {
  const removed = new Set(remove.map(zavReferenceKey));
  // Keyed by material, so one that is added twice counts once, and setting a key that is present
  // does not move it.
  const changed = new Map(
    references
      .filter((each) => !removed.has(zavReferenceKey(each)))
      .map((each) => [zavReferenceKey(each), each]),
  );
  for (const reference of add) {
    requireFound(titleOf(context, reference));
    changed.set(zavReferenceKey(reference), reference);
  }
  // Counted after both changes: with four references, taking one out and adding another still
  // fits.
  if (changed.size > zavConversationReferenceLimit)
    throw refusal("BAD_REQUEST", "A conversation can reference at most four materials.");
  return [...changed.values()];
}

/** A material that the learner can no longer open has no title. */
export const referencesReply = (context: LearnerContext, { references }: Conversation) =>
  references.map((reference) => ({ ...reference, title: titleOf(context, reference) }));
