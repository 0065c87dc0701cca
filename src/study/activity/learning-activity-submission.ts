import { throwIfAborted, withinLimit } from "@/platform/signals";
import { readStoredCookie } from "@/server/session/auth-client";
import { createOwnerClient, readSessionUserId, requestSession } from "@/server/transport/owner-connection";
import { mobileTrpcHeaders } from "@/server/transport/procedure-client";
import type { LearningActivityCheckpoint } from "./learning-activity";

/** A phone itself would wait for ever, and it keeps few connections to one server: a new request comes each minute. */
const submissionLimitMs = 12_000;

/** Sends a checkpoint under its owner's session, or fails; the recorder then keeps it for later. */
export const submitLearningActivityCheckpoint = (checkpoint: LearningActivityCheckpoint, ownerId: string) =>
  withinLimit(submissionLimitMs, async (signal) => {
    if (!(await readStoredCookie())) throw new Error("Learning activity requires its owner's session");
    const headers = await mobileTrpcHeaders();
    const session = await requestSession(headers, signal);
    if (!session.ok) throw new Error("Unable to verify learning activity owner");
    if ((await readSessionUserId(session)) !== ownerId) {
      throw new Error("Learning activity belongs to another account");
    }
    throwIfAborted(signal);
    await createOwnerClient(headers).statistics.recordConsumption.mutate(checkpoint, { signal });
  });
