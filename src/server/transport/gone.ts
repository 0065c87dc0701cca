import { readServerErrorData } from "./server-error";

/** For removals: what another device has removed, or an earlier try whose answer was lost, is gone as it should be. */
export const deletedOrGone = (deletion: Promise<unknown>) =>
  deletion.catch((error: unknown) => {
    if (readServerErrorData(error).code !== "NOT_FOUND") throw error;
  });
