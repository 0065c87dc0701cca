import { readServerErrorData } from "./server-error";

/**
 * Ends well when there is nothing left to remove: the answer to an earlier press was lost, or another device was
 * faster. Either way the learner has what they asked for, and a refusal could never be mended by trying again.
 */
export async function removeOnce(removal: Promise<unknown>) {
  try {
    await removal;
  } catch (error) {
    if (readServerErrorData(error).code !== "NOT_FOUND") throw error;
  }
}
