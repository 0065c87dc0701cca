/*
 * Removes a learner's records from the world in place. Sign-in data is matched by user id, records
 * kept per user lose their key, and lists of owned things are filtered by owner.
 */
import type { World } from "../world";

/** Takes away everything that belongs to an account; its address and number are free again. */
export function deleteAccount(world: World, userId: string) {
  const { signIn, ownMaterial, conversations } = world;
  signIn.user = signIn.user.filter(({ id }) => id !== userId);
  signIn.session = signIn.session.filter((session) => session.userId !== userId);
  signIn.account = signIn.account.filter((account) => account.userId !== userId);
  // These records are keyed by user id, and deleting a key that is not there does nothing, so a
  // learner who never used a feature needs no check.
  for (const records of [
    world.activity,
    world.clientSettings,
    world.favorites,
    world.learningPreferences,
    world.notes,
    world.progress,
    world.review,
    world.wordbookChoices,
    world.zavMemory,
  ] as Record<string, unknown>[])
    delete records[userId];
  // System collections have a null owner and therefore stay.
  world.collections = world.collections.filter(({ ownerId }) => ownerId !== userId);
  conversations.sessions = conversations.sessions.filter(({ ownerId }) => ownerId !== userId);
  conversations.runs = conversations.runs.filter(({ ownerId }) => ownerId !== userId);
  conversations.attachments = conversations.attachments.filter(({ ownerId }) => ownerId !== userId);
  ownMaterial.episodes = ownMaterial.episodes.filter(({ ownerId }) => ownerId !== userId);
  ownMaterial.documents = ownMaterial.documents.filter(({ ownerId }) => ownerId !== userId);
}
