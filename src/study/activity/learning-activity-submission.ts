import { readStoredCookie } from "@/server/session/auth-client";
import { createOwnerClient, readSessionUserId, requestSession } from "@/server/transport/owner-connection";
import { mobileTrpcHeaders } from "@/server/transport/procedure-client";
import type { LearningActivityCheckpoint } from "./learning-activity";

/** Sends a checkpoint under its owner's session, or fails; the recorder then keeps it for later. */
export async function submitLearningActivityCheckpoint(
  checkpoint: LearningActivityCheckpoint,
  ownerId: string,
) {
  if (!(await readStoredCookie())) throw new Error("Learning activity requires its owner's session");
  const headers = await mobileTrpcHeaders();
  const session = await requestSession(headers);
  if (!session.ok) throw new Error("Unable to verify learning activity owner");
  if ((await readSessionUserId(session)) !== ownerId) {
    throw new Error("Learning activity belongs to another account");
  }
  await createOwnerClient(headers).statistics.recordConsumption.mutate(checkpoint);
}
